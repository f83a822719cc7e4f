using Duskroll.Core.Assets.Unused;

namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Loads the bundles of some assets, and the assets from them. The bundles stay open until the task is disposed.</summary>
    public abstract class BundlesLoadTask : Task
    {
        /// <summary>Bytes downloaded since the request.</summary>
        public abstract long DownloadedBytes { get; }

        /// <summary>Bytes that have to be downloaded in total.</summary>
        public abstract long DownloadSize { get; }

        /// <summary>0 to 1.</summary>
        public abstract float Progress { get; }

        public abstract object? LoadAsset(AssetId id);

        public abstract TAsset? LoadAsset<TAsset>(AssetId<TAsset> id) where TAsset : class;

        public abstract AssetLoadTask? LoadAssetTask(AssetId id);

        public abstract AssetLoadTask<TAsset>? LoadAssetTask<TAsset>(AssetId<TAsset> id) where TAsset : class;

        public abstract void LoadScene(SceneAssetId id, SceneMode mode);

        public abstract SceneLoadTask? LoadSceneTask(SceneAssetId id, SceneMode mode);
    }
}
