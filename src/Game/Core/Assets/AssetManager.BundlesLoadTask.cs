using Duskroll.Core.Assets.Unused;

namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Has the bundles of some assets open while somebody holds it, and loads from them. Its holder disposes it.</summary>
    public abstract class BundlesLoadTask : Task
    {
        /// <summary>Bytes received since it was asked for.</summary>
        public abstract long DownloadedBytes { get; }

        /// <summary>Bytes that were not on this device when it was asked for.</summary>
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
