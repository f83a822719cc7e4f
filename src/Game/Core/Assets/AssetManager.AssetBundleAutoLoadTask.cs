/*
 * Opens one bundle, over the web or from a file, behind a single Task. The constructor picks the
 * way from the path and starts it, so exactly one of the two inner tasks exists. When that one
 * ends, its callback stamps the end time and carries the result or error over to this task. The
 * properties read whichever inner task is there, for progress and statistics.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

public sealed partial class AssetManager
{
    /// <summary>Loads a bundle from a file, from the cache or from the web, depending on its path. Faults when there is no
    /// bundle.</summary>
    public sealed class AssetBundleAutoLoadTask : Task
    {
        private readonly WebRequestTask? _webRequestTask;
        private readonly AssetBundleLoadTask? _loadTask;
        private readonly TimeSpan _startTime = Host.Current.Clock.SinceStart;
        private TimeSpan? _endTime;

        public AssetBundleAutoLoadTask(string path, string hash, uint crc)
        {
            if (IsDownloadable(path))
            {
                _webRequestTask = WebRequestTask.GetAssetBundle(path, hash, crc);
                _webRequestTask.Send();
                _webRequestTask.OnFinished(End);
            }
            else
            {
                _loadTask = new AssetBundleLoadTask(new BundleOpening(path, crc, hash));
                _loadTask.OnFinished(End);
            }

            // Stops the clock for Duration. An inner task that ended without an error can still
            // have no bundle, for example when the download handler is not a BundleDownload, so
            // that case becomes a fault too.
            void End(Task inner)
            {
                _endTime = Host.Current.Clock.SinceStart;
                if (inner.Exception is { } error)
                    Throw(error);
                else if (AssetBundle == null)
                    Throw(new InvalidDataException($"The bundle at {path} can't be opened"));
                else
                    Finish(true);
            }
        }

        /// <summary>
        /// A faulted web request falls to the second branch, where _loadTask is null, so the result
        /// is null.
        /// </summary>
        public Bundle? AssetBundle =>
            _webRequestTask is { IsFaulted: false } ? (_webRequestTask.DownloadHandler as BundleDownload)?.Bundle : _loadTask?.AssetBundle;

        public float Progress => (_webRequestTask, _loadTask) switch
        {
            ({ IsFaulted: false }, _) => _webRequestTask.Progress,
            (null, { IsFaulted: false }) => _loadTask.Progress,
            _ => 0,
        };

        public long StatusCode => _webRequestTask?.StatusCode ?? 0;

        public ulong DownloadedBytes => _webRequestTask?.DownloadedBytes ?? 0;

        /// <summary>True while it uses one of the limited connections.</summary>
        public bool IsDownloading => _webRequestTask is { IsCached: false };

        public TimeSpan Duration => (_endTime ?? Host.Current.Clock.SinceStart) - _startTime;

        /// <summary>
        /// Web paths already in the cache under this hash give false, so TryStart lets them begin
        /// even when all connections are taken.
        /// </summary>
        public static bool WillNeedDownload(string path, string hash) =>
            IsDownloadable(path) && !Host.Current.Get<BundleCache>().Has(path, hash);

        public LoadStats GetStats(bool isBackground) => new(StatusCode, IsDownloading, DownloadedBytes, Duration, isBackground);

        /// <summary>Errors are reported by the manager's events instead.</summary>
        protected override bool ShouldObserveException(Exception error) => false;

        protected override void Dispose(bool disposing)
        {
            if (disposing)
            {
                _webRequestTask?.Dispose();
                _loadTask?.Dispose();
            }
            base.Dispose(disposing);
        }
    }
}
