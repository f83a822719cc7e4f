/*
 * Tells listeners and the monitor how each load ended. The public static events forward to private
 * events on the running manager, so subscriptions belong to that manager. Each reporting method
 * takes a load's statistics, raises the matching event first and then writes one monitor entry
 * through Report. The methods for bundles read the statistics from the state's load task, which
 * must still be set when Consume calls them.
 */
using System.Globalization;

namespace Duskroll.Core.Assets;

// Events and monitoring of loads.
public sealed partial class AssetManager
{
    private Monitor? _monitor;

    private event Action<AssetsDataId, LoadStats>? AssetsDataLoadedInternal;

    private event Action<AssetsDataId, LoadStats, Exception>? AssetsDataLoadErrorInternal;

    private event Action<string, LoadStats>? AssetBundleLoadInternal;

    private event Action<string, LoadStats, Exception>? AssetBundleLoadErrorInternal;

    /// <summary>
    /// Subscribing throws when there is no manager, while unsubscribing then does nothing, so
    /// cleanup code may run after the manager is gone.
    /// </summary>
    public static event Action<AssetsDataId, LoadStats> AssetsDataLoaded
    {
        add => Running.AssetsDataLoadedInternal += value;
        remove => WhileValid(manager => manager.AssetsDataLoadedInternal -= value);
    }

    public static event Action<AssetsDataId, LoadStats, Exception> AssetsDataLoadError
    {
        add => Running.AssetsDataLoadErrorInternal += value;
        remove => WhileValid(manager => manager.AssetsDataLoadErrorInternal -= value);
    }

    public static event Action<string, LoadStats> AssetBundleLoaded
    {
        add => Running.AssetBundleLoadInternal += value;
        remove => WhileValid(manager => manager.AssetBundleLoadInternal -= value);
    }

    public static event Action<string, LoadStats, Exception> AssetBundleDownloadError
    {
        add => Running.AssetBundleLoadErrorInternal += value;
        remove => WhileValid(manager => manager.AssetBundleLoadErrorInternal -= value);
    }

    private static AssetManager Running => Instance ?? throw new InvalidOperationException("This run has no asset manager");

    private static void WhileValid(Action<AssetManager> action)
    {
        if (IsValid)
            action(Instance!);
    }

    private void ReportAssetsDataLoaded(AssetsDataId id, LoadStats stats)
    {
        AssetsDataLoadedInternal?.Invoke(id, stats);
        // A download is a web load that didn't come from the cache; other loads get the second
        // name.
        Report(stats.IsDownload ? "AssetsDataDownloaded" : "AssetsDataLoaded", "id", id.ToString(), stats);
    }

    private void ReportAssetsDataLoadError(AssetsDataId id, LoadStats stats, Exception error)
    {
        AssetsDataLoadErrorInternal?.Invoke(id, stats, error);
        Report(stats.IsDownload ? "AssetsDataDownloadError" : "AssetsDataLoadError", "id", id.ToString(), stats, error);
    }

    private void ReportAssetBundleLoaded(AssetBundleState state)
    {
        var stats = StatsOf(state);
        AssetBundleLoadInternal?.Invoke(state.Name, stats);
        Report(stats.IsDownload ? "AssetBundleDownloaded" : "AssetBundleLoaded", "name", state.Name, stats);
    }

    private void ReportAssetBundleLoadError(AssetBundleState state, Exception error)
    {
        var stats = StatsOf(state);
        AssetBundleLoadErrorInternal?.Invoke(state.Name, stats, error);
        Report(stats.IsDownload ? "AssetBundleDownloadError" : "AssetBundleLoadError", "name", state.Name, stats, error);
    }

    /// <summary>
    /// Background is decided by the bundle still being in the queue, not by who started the load.
    /// </summary>
    private LoadStats StatsOf(AssetBundleState state) =>
        state.AssetBundleLoadTask!.GetStats(_backgroundDownloadAssetBundlesStates.Contains(state));

    /// <summary>
    /// Numbers are written in the invariant culture so that they don't vary with the device's
    /// language. The duration is cut to whole milliseconds: 1.2349 seconds gives 1234. The error
    /// parameter is there only after a failure and holds just the message, while listeners get the
    /// whole exception.
    /// </summary>
    private void Report(string eventId, string key, string value, LoadStats stats, Exception? error = null)
    {
        var parameters = new List<KeyValuePair<string, string>>
        {
            new(key, value),
            new("statusCode", stats.StatusCode.ToString(CultureInfo.InvariantCulture)),
            new("duration", ((int)stats.Duration.TotalMilliseconds).ToString(CultureInfo.InvariantCulture)),
            new("contentLength", stats.DownloadedBytes.ToString(CultureInfo.InvariantCulture)),
            new("isBackground", stats.IsBackground.ToString()),
        };
        if (error != null)
            parameters.Add(new("error", error.Message));
        // Made on the first report, so a manager that reports nothing has none.
        _monitor ??= new Monitor("AssetManager");
        _monitor.LogEvent(eventId, parameters);
    }
}
