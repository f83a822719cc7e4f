namespace Duskroll.Engine.Assets;

/// <summary>Asynchronous loading of an asset of type T.</summary>
public sealed class AssetLoad<T> : AssetLoad where T : class
{
    internal AssetLoad(AssetStore store, string name) : base(store, typeof(T), name)
    {
    }

    [Unused]
    public new T? Asset => base.Asset as T;
}
