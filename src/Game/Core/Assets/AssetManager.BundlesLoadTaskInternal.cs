/*
 * Implements the task that callers of LoadBundlesTask receive. Initialize turns the asset ids into
 * a list of bundles and fixes the size baseline; AdvanceForeground then opens those bundles pass
 * by pass and reports back through SetAvailableSize, FinishInternal and ThrowInternal. Once the
 * bundles are open, the load methods look up an id's path and read either from its bundle or from
 * the application's built-in assets. They return null for an unknown id or a bundle that isn't
 * open.
 */
using Duskroll.Core.Assets.Unused;

namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    private sealed class BundlesLoadTaskInternal(AssetManager? manager, AssetId?[] assetIds) : BundlesLoadTask
    {
        private long _availableSize;
        private long _initialAvailableSize;
        private long _totalSize;

        /// <summary>The required bundles without duplicates, dependencies first.</summary>
        public List<AssetBundleState> Bundles { get; private set; } = [];

        /// <summary>
        /// Bytes that were available at the request don't count. With 150 bytes in total and 100
        /// available at first, DownloadSize is 50; when 125 are available, DownloadedBytes is 25
        /// and Progress 0.5.
        /// </summary>
        public override long DownloadedBytes => _availableSize - _initialAvailableSize;

        public override long DownloadSize => _totalSize - _initialAvailableSize;

        /// <summary>
        /// Nothing to download counts as complete, which also avoids a division by zero.
        /// </summary>
        public override float Progress => DownloadSize < 1 ? 1 : (float)((double)DownloadedBytes / DownloadSize);

        /// <summary>
        /// Called by LoadBundlesTask, and again by Apply when a new catalogue has replaced one of
        /// the bundles. The second call takes the new states and starts the size baseline afresh.
        /// </summary>
        public void Initialize()
        {
            if (manager == null)
            {
                Throw(new InvalidOperationException("Not ready"));
                return;
            }
            if (!assetIds.All(id => manager.PathOf(id) != null))
            {
                Throw(new ArgumentException("Invalid Assets Ids"));
                return;
            }
            var bundles = manager.BundlesOf(assetIds);
            _availableSize = _initialAvailableSize = bundles.Sum(b => b.AvailableSize);
            _totalSize = bundles.Sum(b => b.Size);
            Bundles = bundles;
            // An empty list, from no ids or only built-in assets, passes this test too, so such a
            // task finishes at once.
            if (bundles.TrueForAll(b => b.IsLoaded))
                Finish(true);
        }

        public void SetAvailableSize(long size) => _availableSize = size;

        public void FinishInternal(bool ranToCompletion) => Finish(ranToCompletion);

        public void ThrowInternal(Exception error) => Throw(error);

        public override object? LoadAsset(AssetId id) => Load(id, typeof(object));

        public override TAsset? LoadAsset<TAsset>(AssetId<TAsset> id) where TAsset : class => Load(id, typeof(TAsset)) as TAsset;

        public override AssetLoadTask? LoadAssetTask(AssetId id) => PathOf(id) switch
        {
            null => null,
            { AssetBundleState: null } path => new ResourceLoadTask(BuiltIn(path).AssetName),
            { AssetBundleState.AssetBundle: { } bundle } path =>
                new AssetLoadTaskInternal(this, manager!._store.LoadFrom(bundle, path.AssetName, typeof(object)), path.FileIdIndex),
            _ => null,
        };

        public override AssetLoadTask<TAsset>? LoadAssetTask<TAsset>(AssetId<TAsset> id) where TAsset : class => PathOf(id) switch
        {
            null => null,
            { AssetBundleState: null } path => new ResourceLoadTask<TAsset>(BuiltIn(path).AssetName),
            { AssetBundleState.AssetBundle: { } bundle } path =>
                new AssetLoadTaskInternal<TAsset>(
                    this, manager!._store.LoadFrom(bundle, path.AssetName, KindOf(path, typeof(TAsset))), path.FileIdIndex),
            _ => null,
        };

        /// <summary>
        /// Does nothing while the scene's name can't be found. For a scene in a bundle, SceneOf
        /// tries the path without its extension first, such as Levels/Cave, and then only the file
        /// name, Cave.
        /// </summary>
        public override void LoadScene(SceneAssetId id, SceneMode mode)
        {
            if (SceneOf(id) is { } name)
                manager!.Host.Scenes.Load(name, mode == SceneMode.Additive);
        }

        public override SceneLoadTask? LoadSceneTask(SceneAssetId id, SceneMode mode) =>
            SceneOf(id) is { } name ? new SceneLoadTaskInternal(this, name, mode) : null;

        public override string ToString() =>
            $"BundlesLoadTaskInternal [AssetIds=[{string.Join<AssetId?>(", ", assetIds)}], "
            + $"Bundles=[{string.Join(", ", Bundles.Select(b => b.Name))}]]";

        /// <summary>Objects inside a template are templates, too, whatever type was asked for.</summary>
        private static Type KindOf(AssetPath path, Type wanted) => path.FileIdIndex == 0 ? wanted : typeof(object);

        private AssetPath? PathOf(AssetId id) => manager?.PathOf(id);

        /// <summary>
        /// For a template in a bundle, index 0 is the template itself and n is its child n - 1, in
        /// the order of SubObjects; an index past the last child gives null.
        /// </summary>
        private object? Load(AssetId id, Type type) => PathOf(id) switch
        {
            null => null,
            { AssetBundleState: null } path => manager!._store.FindAt(BuiltIn(path).AssetName, type),
            { AssetBundleState.AssetBundle: { } bundle } path =>
                manager!._store.FindIn(bundle, path.AssetName, KindOf(path, type)) is { } found
                    ? SubObjects([found]).ElementAtOrDefault(path.FileIdIndex)
                    : null,
            _ => null,
        };

        /// <summary>
        /// Built-in assets are found by name alone, so an index other than 0 can't be served and
        /// goes to Throw.
        /// </summary>
        private AssetPath BuiltIn(AssetPath path)
        {
            if (path.FileIdIndex != 0)
                Throw(new NotSupportedException("Resources doesn't support sub assets"));
            return path;
        }

        /// <summary>The name under which the scene is registered; null while its bundle isn't open.</summary>
        private string? SceneOf(SceneAssetId id) => PathOf(id) switch
        {
            null => null,
            { AssetBundleState: null } path => path.AssetName,
            { AssetBundleState.IsLoaded: true } path =>
                Path.ChangeExtension(path.AssetName, null) is var name && manager!.Host.Scenes.Knows(name) ? name : Path.GetFileName(name),
            _ => null,
        };
    }
}
