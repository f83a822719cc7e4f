namespace Duskroll.Engine.Assets;

/// <summary>The loading of an asset of a known kind.</summary>
public sealed class AssetLoad<T> : AssetLoad where T : class
{
    internal AssetLoad(AssetStore store, string name) : base(store, typeof(T), name)
    {
    }

    [Unused]
    public new T? Asset => base.Asset as T;
}
