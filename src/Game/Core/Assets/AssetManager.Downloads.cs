/*
 * Moves bundle loads forward, one AdvanceLoads pass at a time. A pass first serves the live
 * requests and notes which bundles they need, then either starts queued background downloads or
 * cancels some to free connections, and finally drops dead requests and closes or cancels what
 * nobody needs. These steps share the state objects, the set of needed bundles and the connection
 * count, and their order matters: the later steps spare the bundles that the first has noted. No
 * bundle starts here until a catalogue is loaded.
 */
using Duskroll.Engine.Platform;

namespace Duskroll.Core.Assets;

// Advances loads and downloads each frame: requested bundles first, then background downloads.
public sealed partial class AssetManager
{
    /// <summary>
    /// Rebuilt on each pass from the requests that are not disposed, faulted or collected;
    /// background work and unloading leave its bundles alone.
    /// </summary>
    private readonly HashSet<AssetBundleState> _loadTasksAssetBundlesStates = [];
    /// <summary>
    /// Kept after the downloads finish, so that the queue below can be rebuilt when a new catalogue
    /// brings other bundles for the same ids.
    /// </summary>
    private readonly OrderedSet<AssetId> _backgroundDownloadAssetIds = new();
    private readonly OrderedSet<AssetBundleState> _backgroundDownloadAssetBundlesStates = new();
    private bool _unloadUnusedAssetBundlesPending;
    private bool _allowBackgroundDownloads = true;
    private double _lastInternetReachabilityCheckTime = -9999;
    private Reachability _internetReachability;
    /// <summary>
    /// A stored count, so RecountConnections has to follow each change of a state's load task.
    /// </summary>
    private int _numberOfConnections;

    public static bool AllowBackgroundDownloads
    {
        get => Instance is { _allowBackgroundDownloads: true };
        set
        {
            if (Instance is { } manager)
                manager._allowBackgroundDownloads = value;
        }
    }

    private double Now => Clock.SinceStart.TotalSeconds;

    private Reachability InternetReachability
    {
        get
        {
            if (Now - _lastInternetReachabilityCheckTime > InternetReachabilityCheckTime)
            {
                _internetReachability = Host.Get<Device>().Reachability;
                _lastInternetReachabilityCheckTime = Now;
            }
            return _internetReachability;
        }
    }

    private bool MayDownloadInBackground => _allowBackgroundDownloads && InternetReachability == Reachability.LocalNetwork;

    /// <summary>Queues the bundles of some assets for download while no other download needs the connection.</summary>
    public static void QueueBackgroundDownload(IEnumerable<AssetId?> ids)
    {
        if (Instance is not { } manager)
            return;
        manager._backgroundDownloadAssetIds.AddRange(ids.OfType<AssetId>());
        manager.RebuildBackgroundQueue();
    }

    /// <summary>
    /// Ids that no catalogue knows yet are skipped but stay in the id list for the next rebuild.
    /// Clearing the error times lets bundles that failed before be tried again without waiting.
    /// </summary>
    private void RebuildBackgroundQueue()
    {
        _backgroundDownloadAssetBundlesStates.Clear();
        foreach (var id in _backgroundDownloadAssetIds)
        {
            if (PathOf(id) != null)
                _backgroundDownloadAssetBundlesStates.AddRange(BundlesOf([id]).Where(b => !b.IsAvailable));
        }
        foreach (var state in _backgroundDownloadAssetBundlesStates)
            state.LastBackgroundErrorTime = 0;
    }

    private void RecountConnections() => _numberOfConnections = _assetBundlesStates.Count(s => s.IsDownloading);

    private void AdvanceLoads()
    {
        if (_assetsDataIds.Count > 0)
        {
            _loadTasksAssetBundlesStates.Clear();
            var blocked = 0;
            // Goes by index because a load event's handler may request more bundles, which adds to
            // this list during the loop.
            for (var i = 0; i < _loadTasks.Count; i++)
            {
                if (_loadTasks[i].TryGetTarget(out var task) && task is { IsDisposed: false, IsFaulted: false })
                    blocked += AdvanceForeground(task);
            }
            // Checking the network's reachability is slow, so it is only done when there is something to download.
            if (_backgroundDownloadAssetBundlesStates.Count > 0)
            {
                if (blocked == 0 && MayDownloadInBackground)
                    AdvanceBackground();
                else
                    FreeConnections(blocked);
            }
        }
        _loadTasks.RemoveAll(static reference => !reference.TryGetTarget(out var task) || task.IsDisposed);
        if (_assetsDataIds.Count > 0)
            UnloadUnneeded();
    }

    /// <summary>Returns how many of the task's bundles wait for a free connection.</summary>
    private int AdvanceForeground(BundlesLoadTaskInternal task)
    {
        // Sizes are summed before a finished load is consumed, and a bundle attached in this pass
        // still counts as pending, so the task finishes on the pass after its last bundle opened.
        var (available, pending, blocked) = (0L, false, 0);
        foreach (var state in task.Bundles)
        {
            available += state.AvailableSize;
            _loadTasksAssetBundlesStates.Add(state);
            if (state.IsLoaded)
                continue;
            pending = true;
            if (state.AssetBundleLoadTask is not { } load)
            {
                if (!TryStart(state))
                    blocked++;
            }
            else if (load.IsFinished)
            {
                var error = Consume(state, keep: true);
                if (error != null)
                {
                    task.ThrowInternal(error);
                    return blocked;
                }
            }
        }
        task.SetAvailableSize(available);
        if (!pending)
            task.FinishInternal(true);
        return blocked;
    }

    /// <summary>Returns false when no connection is free.</summary>
    private bool TryStart(AssetBundleState state)
    {
        var path = GetAssetBundlePath(state.FileName, state.IsStreaming);
        // Only real downloads are limited: files and cached bundles start even when no connection
        // is free.
        if (_numberOfConnections >= MaxConnections && AssetBundleAutoLoadTask.WillNeedDownload(path, state.Hash))
            return false;
        state.AssetBundleLoadTask = StartLoad(path, state.Hash, state.Crc);
        RecountConnections();
        return true;
    }

    /// <summary>Ends a finished load: attaches the bundle, or closes it again. Returns the load's error, if any.</summary>
    private Exception? Consume(AssetBundleState state, bool keep)
    {
        // The order of steps matters. The reports read the load task, so they come before
        // CancelDownload clears it, and Attach comes before it as well, since CancelDownload
        // closes a finished bundle that isn't the attached one.
        var load = state.AssetBundleLoadTask!;
        var error = load.Exception;
        if (error != null)
        {
            ReportAssetBundleLoadError(state, error);
        }
        else
        {
            if (keep)
                state.Attach(load.AssetBundle!);
            else
                load.AssetBundle!.Dispose();
            ReportAssetBundleLoaded(state);
        }
        state.CancelDownload();
        RecountConnections();
        return error;
    }

    private void AdvanceBackground()
    {
        var now = Now;
        for (var i = 0; i < _backgroundDownloadAssetBundlesStates.Count; i++)
        {
            var state = _backgroundDownloadAssetBundlesStates[i];
            // Requested bundles are left to AdvanceForeground, which keeps them open instead of
            // closing them.
            if (_loadTasksAssetBundlesStates.Contains(state))
                continue;
            if (state.AssetBundleLoadTask is { } load)
            {
                // A background download only fills the cache.
                if (load.IsFinished && Consume(state, keep: false) is { } error)
                {
                    state.LastBackgroundErrorTime = now;
                    Log.Warning($"Error downloading background bundle: {state.Name} {error}");
                }
            }
            else if (_numberOfConnections < MaxConnections && MayRetry(state, now) && !state.IsAvailable)
            {
                TryStart(state);
            }
        }
        _backgroundDownloadAssetBundlesStates.RemoveAll(static s => s.IsAvailable);
    }

    /// <summary>
    /// Zero stands for no failure. After an error at 100 seconds and with a wait of 30, the next
    /// try may come at 130.
    /// </summary>
    private static bool MayRetry(AssetBundleState state, double now) =>
        state.LastBackgroundErrorTime <= 0 || now - state.LastBackgroundErrorTime >= BackgroundDownloadErrorRetryWait;

    /// <summary>Cancels background downloads: one for each waiting load, or all when they aren't allowed now.</summary>
    private void FreeConnections(int blocked)
    {
        // Goes from the end, so the bundles queued last give way first. With blocked at 1 and
        // background downloads allowed, it stops after one cancellation; AdvanceForeground can
        // take the freed connection on the next pass.
        for (var i = _backgroundDownloadAssetBundlesStates.Count - 1; i >= 0 && (blocked > 0 || !MayDownloadInBackground); i--)
        {
            var state = _backgroundDownloadAssetBundlesStates[i];
            if (!state.IsDownloading || _loadTasksAssetBundlesStates.Contains(state))
                continue;
            state.CancelDownload();
            RecountConnections();
            blocked--;
        }
    }

    private void UnloadUnneeded()
    {
        foreach (var state in _assetBundlesStates)
        {
            // Without a pending request to unload, only downloads that nobody needs any more are
            // cancelled, and open bundles stay open.
            if (!_unloadUnusedAssetBundlesPending && !state.IsDownloading)
                continue;
            if (_loadTasksAssetBundlesStates.Contains(state) || _backgroundDownloadAssetBundlesStates.Contains(state))
                continue;
            if (_unloadUnusedAssetBundlesPending)
                state.Unload();
            else
                state.CancelDownload();
            RecountConnections();
        }
        _unloadUnusedAssetBundlesPending = false;
    }
}
