using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>State of one bundle: installed, cached, downloading or loaded.</summary>
    public sealed class AssetBundleState
    {
        private readonly AssetsData.AssetBundleInfo _info;
        private readonly AssetStore _store = Host.Current.Get<AssetStore>();
        private readonly BundleCache _cache = Host.Current.Get<BundleCache>();

        internal AssetBundleState(AssetsData.AssetBundleInfo info, bool isStreaming) =>
            (_info, IsStreaming, FileName) = (info, isStreaming, info.FileName);

        public string Name => _info.Name;

        public string Hash => _info.Hash;

        public uint Crc => _info.Crc;

        public long Size => _info.Size;

        [Unused]
        public bool IsScene => _info.IsScene;

        public string FileName { get; }

        /// <summary>True when this version was installed with the game.</summary>
        public bool IsStreaming { get; }

        public Bundle? AssetBundle { get; private set; }

        public AssetBundleAutoLoadTask? AssetBundleLoadTask { get; internal set; }

        public bool IsLoaded => AssetBundle != null;

        public bool IsCached => _cache.Has(FileName, Hash);

        public bool IsAvailable => IsLoaded || IsStreaming || (AssetBundleLoadTask == null && IsCached);

        public bool IsDownloading => AssetBundleLoadTask is { IsDownloading: true };

        public long AvailableSize => IsAvailable ? Size : (long)((AssetBundleLoadTask?.Progress ?? 0) * (double)Size);

        /// <summary>Indexes of the bundles that this one depends on, in the manager's list.</summary>
        internal List<int> DependenciesIndexes { get; set; } = [];

        /// <summary>Time of the last failed background download, in seconds since the start of the run.</summary>
        internal double LastBackgroundErrorTime { get; set; }

        internal IReadOnlyList<int> OriginalDependenciesIndexes => _info.DependenciesIndexes;

        internal IReadOnlyList<AssetsData.AssetBundleInfo.AssetInfo> Assets => _info.Assets;

        internal void Attach(Bundle bundle)
        {
            AssetBundle = bundle;
            _store.Open(bundle);
        }

        internal void CancelDownload()
        {
            // Close a bundle that finished loading after the last request for it.
            if (AssetBundleLoadTask is { IsFinished: true, AssetBundle: { } late } && late != AssetBundle)
                late.Dispose();
            AssetBundleLoadTask?.Dispose();
            AssetBundleLoadTask = null;
        }

        /// <summary>Closes the bundle. Assets loaded from it stay usable.</summary>
        internal void Unload()
        {
            CancelDownload();
            if (AssetBundle == null)
                return;
            _store.Close(AssetBundle);
            AssetBundle.Dispose();
            AssetBundle = null;
        }
    }
}
