namespace Duskroll.Engine.Assets;

/// <summary>Asynchronous loading of one asset, or of all assets of a bundle.</summary>
public class AssetLoad : Operation
{
    private object[] _all = [];

    internal AssetLoad(AssetStore store, Type type, string name)
    {
        if (store.Prepare(type, name) is not { } prepare)
        {
            End(store.Find(type, name) is { } made ? [made] : []);
            return;
        }
        RunApart(() => prepare() + (() => _all = store.Find(type, name) is { } made ? [made] : []));
    }

    internal AssetLoad(params object[] loaded) => End(loaded);

    /// <summary>The loaded asset; null until done, or when there is no such asset.</summary>
    [Unused]
    public object? Asset => _all.FirstOrDefault();

    [Unused]
    public IReadOnlyList<object> AllAssets => _all;

    private void End(object[] loaded)
    {
        _all = loaded;
        Finish();
    }
}
