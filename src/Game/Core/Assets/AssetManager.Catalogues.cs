/*
 * Loads a catalogue bundle and merges its list into the manager's bundles and asset paths.
 * LoadAssetsDataTask lets one load run at a time; the coroutine fetches the bundle, has Read check
 * it, and gives the data to Apply, which updates the shared list, the id map, unfinished requests,
 * the background queue and the cache limit. The id is pushed on the stack after that, and
 * AdvanceLoads starts no bundle while the stack is empty, so a first catalogue has to succeed
 * before bundles load.
 */
using System.Collections;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Assets;

// Catalogues of bundles, and updating the known bundles from a new catalogue.
public sealed partial class AssetManager
{
    private readonly Stack<AssetsDataId> _assetsDataIds = new();
    private Task? _assetsDataLoadTask;
    /// <summary>
    /// Sum of the sizes of the cacheable bundles in the list; Apply adds and Forget subtracts, and
    /// the cache limit follows from it.
    /// </summary>
    private long _totalCacheableSize;

    /// <summary>Catalogues loaded so far, the newest first.</summary>
    [Unused]
    public static IEnumerable<AssetsDataId> AssetsDataIds => Instance?._assetsDataIds ?? [];

    public static bool IsLoadingAssetsData => Instance is { _assetsDataLoadTask.IsFinished: false };

    /// <summary>
    /// When the shipped files are themselves fetched by download, IsCacheable counts them towards
    /// the cache as well.
    /// </summary>
    private bool IsShippedCached => IsDownloadable(_store.ShippedAssets);

    /// <summary>Loads a catalogue. Adds new bundles and replaces those whose version has changed.</summary>
    public static Task LoadAssetsDataTask(AssetsDataId id)
    {
        if (Instance is not { } manager)
            return Faulted("Not ready");
        if (IsLoadingAssetsData)
            return Faulted("Another loading still in progress");
        return manager._assetsDataLoadTask = manager.StartTask(manager.LoadAssetsData(id));
    }

    private static ActionTask Faulted(string message)
    {
        var task = new ActionTask();
        task.Throw(new InvalidOperationException(message));
        return task;
    }

    private IEnumerator LoadAssetsData(AssetsDataId id)
    {
        // Only the newest id is compared, so asking for an older catalogue again loads and applies
        // it once more.
        if (_assetsDataIds.TryPeek(out var newest) && newest == id)
            yield break;
        var path = GetAssetBundlePath(
            id.AssetBundleFileName, _buildAssetsData?.IsStreamingAssetBundle(id.AssetBundleName, id.Hash) == true);
        Log.Info($"Loading catalogue {path}");
        using var load = StartLoad(path, id.Hash ?? "", id.Crc);
        yield return load;
        var stats = load.GetStats(isBackground: false);
        if (load.Exception is { } error)
        {
            ReportAssetsDataLoadError(id, stats, error);
            load.Rethrow();
        }
        AssetsData data;
        using (var bundle = load.AssetBundle!)
            data = Read(bundle) ?? throw new InvalidOperationException("Assets Data Bundle invalid");
        // Checked before Apply touches anything, so a refusal leaves the known bundles as they
        // were.
        RefuseWhileInUse(data);
        Apply(data);
        _assetsDataIds.Push(id);
        Log.Info($"Catalogue {id} is loaded");
        ReportAssetsDataLoaded(id, stats);
    }

    /// <summary>Returns null for an unsafe catalogue. It comes from outside, and its names become paths, its numbers indexes.</summary>
    private static AssetsData? Read(Engine.Assets.Bundle bundle)
    {
        if (bundle.Read($"{AssetsData.DefaultName}.json") is not { } file)
            return null;
        var data = Json.ReadStored<AssetsData>(System.Text.Encoding.UTF8.GetString(file));
        var count = data.AssetBundlesInfos.Count;
        // Dependencies are places in the catalogue's own list: with 3 entries, 0 to 2 are
        // accepted.
        return data.AssetBundlesInfos.All(b => SafeNames.IsInside(b.FileName) && b.DependenciesIndexes.All(i => i >= 0 && i < count))
            ? data
            : null;
    }

    private void RefuseWhileInUse(AssetsData data)
    {
        var inUse = LiveTasks().SelectMany(t => t.Bundles).Where(b => b.IsLoaded).ToHashSet();
        var replaced = _assetBundlesStates.Where(s => data.AssetBundlesInfos.Any(b => b.Name == s.Name && b.Hash != s.Hash)).ToList();
        if (inUse.Count > 0 && replaced.Count > 0 && replaced.TrueForAll(inUse.Contains))
            throw new InvalidOperationException("Load failed, can't unload some in-use bundles");
    }

    /// <summary>
    /// Bundles that the catalogue doesn't name stay known, and those with the same hash keep their
    /// state and open bundle. A changed one takes the place of its old version, so indexes held by
    /// other bundles stay right.
    /// </summary>
    private void Apply(AssetsData data)
    {
        var added = new List<AssetBundleState>();
        var unloaded = new HashSet<AssetBundleState>();
        foreach (var info in data.AssetBundlesInfos)
        {
            var state = new AssetBundleState(info, _buildAssetsData?.IsStreamingAssetBundle(info.Name, info.Hash) == true);
            var place = _assetBundlesStates.FindIndex(s => s.Name == info.Name);
            if (place < 0)
            {
                _assetBundlesStates.Add(state);
            }
            else if (_assetBundlesStates[place] is var old && old.Hash == info.Hash)
            {
                continue;
            }
            else
            {
                Forget(old);
                unloaded.Add(old);
                _assetBundlesStates[place] = state;
            }
            added.Add(state);
            if (IsCacheable(state))
            {
                _cache.MarkUsed(state.FileName, state.Hash);
                _totalCacheableSize += state.Size;
            }
            foreach (var asset in state.Assets)
                Map(asset, state);
        }
        // A second pass, since a dependency can come later in the catalogue than the bundle that
        // needs it. Indexes are translated by name: entry 0 here may be at place 5 in the
        // manager's list.
        foreach (var state in added)
        {
            state.DependenciesIndexes =
                [.. state.OriginalDependenciesIndexes.Select(
                    i => _assetBundlesStates.FindIndex(s => s.Name == data.AssetBundlesInfos[i].Name))];
        }
        // Unfinished requests still point to the replaced states and would go on loading the old
        // versions; Initialize looks their bundles up again.
        foreach (var task in LiveTasks())
        {
            if (!task.IsFinished && task.Bundles.Exists(unloaded.Contains))
                task.Initialize();
        }
        RecountConnections();
        RebuildBackgroundQueue();
        _cache.Limit = (long)(_totalCacheableSize * CacheSizeFactor) + MinimumCacheSize;
    }

    private void Forget(AssetBundleState old)
    {
        // The keys are copied first because the loop changes the map.
        foreach (var id in _assetIdToPathMap.Where(p => p.Value.AssetBundleState == old).Select(p => p.Key).ToList())
            _assetIdToPathMap.Remove(id);
        old.Unload();
        if (IsCacheable(old))
            _totalCacheableSize -= old.Size;
    }

    private bool IsCacheable(AssetBundleState state) => IsShippedCached || !state.IsStreaming;
}
