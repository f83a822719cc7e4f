namespace Duskroll.Engine.Assets;

/// The loading of an asset. Done, it has the asset, or none.
public sealed class AssetLoad<T> : Operation where T : class
{
    internal AssetLoad(AssetStore store, string name)
    {
        if (store.Prepare(typeof(T), name) is { } prepare)
        {
            RunApart(() => prepare() + (() => Asset = store.Find<T>(name)));
            return;
        }
        Asset = store.Find<T>(name);
        Finish();
    }

    public T? Asset { get; private set; }
}
