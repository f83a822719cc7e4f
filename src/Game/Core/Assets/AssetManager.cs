/*
 * Maps asset ids to the names and bundles they load from, and ties bundle loading to the manager's
 * lifetime. On creation it takes the store and cache from the host, reads the list of installed
 * assets and maps their ids; after that, each frame advances the loads. Scene unloads and low
 * memory only raise a flag that asks for unused bundles to be unloaded. On destruction the live
 * tasks are ended first, then the bundle states are unloaded and the shared collections are
 * cleared.
 */
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

/// <summary>Loads and downloads asset bundles on demand. Callers request bundles with <see cref="LoadBundlesTask(AssetId[])"/> and load
/// assets from the returned task.</summary>
public sealed partial class AssetManager : Manager<AssetManager>
{
    public const int MaxConnections = 2;
    public const double InternetReachabilityCheckTime = 5;
    public const string UrlSchemePart = "://";
    public const long MinimumCacheSize = 4194304;
    public const double CacheSizeFactor = 1.5;
    public const double BackgroundDownloadErrorRetryWait = 60;

    private const string ShippedFolder = "AssetBundles";

    private readonly List<AssetBundleState> _assetBundlesStates = [];
    private readonly Dictionary<AssetId, AssetPath> _assetIdToPathMap = [];
    /// <summary>
    /// Weak references, so this list doesn't keep a task alive once its callers have dropped it.
    /// Read it through LiveTasks, which skips the collected and disposed ones.
    /// </summary>
    private readonly List<WeakReference<BundlesLoadTaskInternal>> _loadTasks = [];
    private AssetStore _store = null!;
    private BundleCache _cache = null!;
    private BuildAssetsData? _buildAssetsData;

    /// <summary>Returns the base URL of bundles that aren't installed with the game. A folder works, too.</summary>
    public static Func<string>? RepositoryProvider
    {
        get => Host.Current.Get<Repository>().Provider;
        set => Host.Current.Get<Repository>().Provider = value;
    }

    /// <summary>
    /// The provider is invoked on each read, so a path built later can have another base than one
    /// built earlier.
    /// </summary>
    private static string BaseUrl => RepositoryProvider?.Invoke() ?? "";

    /// <summary>The name by which an asset is loaded; null when it is unknown.</summary>
    [Unused]
    public static string? GetAssetName(AssetId id) => Instance?.PathOf(id)?.AssetName;

    protected override void OnCreated()
    {
        base.OnCreated();
        (_store, _cache) = (Host.Get<AssetStore>(), Host.Get<BundleCache>());
        var templates = Host.Get<Templates>();
        // PathOf falls back on this lookup for ids that aren't in the map, so it has to be set
        // before ids are resolved.
        _store.Templates = templates.Find;
        _buildAssetsData = BuildAssetsData.LoadFromResources();
        // Installed assets are mapped without a bundle. When there is no list of them, the loop
        // has nothing to do and the map starts empty.
        foreach (var asset in _buildAssetsData?.AssetsInfos ?? [])
            Map(asset, null);
        Host.Scenes.Unloaded += UnloadUnused;
        Host.LowMemory += UnloadUnused;
    }

    protected override void OnDestroyed()
    {
        Host.Scenes.Unloaded -= UnloadUnused;
        Host.LowMemory -= UnloadUnused;
        if (!Host.IsQuitting)
        {
            // Ends the tasks while the bundle states still exist, because the next loop unloads
            // those. When the application is quitting, the tasks are left as they are.
            foreach (var task in LiveTasks())
                task.FinishInternal(false);
        }
        foreach (var state in _assetBundlesStates)
            state.Unload();
        _loadTasks.Clear();
        _assetIdToPathMap.Clear();
        _assetBundlesStates.Clear();
        _backgroundDownloadAssetIds.Clear();
        _backgroundDownloadAssetBundlesStates.Clear();
        _assetsDataIds.Clear();
        base.OnDestroyed();
    }

    protected override void OnFrame() => AdvanceLoads();

    private static bool IsDownloadable(string path) =>
        !path.StartsWith("jar:", StringComparison.Ordinal) && path.Contains(UrlSchemePart, StringComparison.Ordinal);

    private static string CombineUrls(string first, string second) => first.EndsWith('/') ? first + second : $"{first}/{second}";

    private static AssetBundleAutoLoadTask StartLoad(string path, string hash, uint crc)
    {
        Log.Info($"Loading bundle {path}");
        return new AssetBundleAutoLoadTask(path, hash, crc);
    }

    /// <summary>
    /// Bundles that aren't installed come from the base URL. Installed ones come from the shipped
    /// folder, which can itself be a URL; its parts are then joined with slashes, since
    /// Path.Combine would use the platform's separator.
    /// </summary>
    private string GetAssetBundlePath(string fileName, bool isStreaming) =>
        !isStreaming ? CombineUrls(BaseUrl, fileName)
        : _store.ShippedAssets.Contains(UrlSchemePart, StringComparison.Ordinal) ? CombineUrls(
            CombineUrls(_store.ShippedAssets, ShippedFolder), fileName)
        : Path.Combine(_store.ShippedAssets, ShippedFolder, fileName);

    private void Map(AssetsData.AssetBundleInfo.AssetInfo asset, AssetBundleState? bundle)
    {
        // Every object in the asset shares its name and differs by its position: with file ids 0
        // and 7, id 7 gets position 1. Mapping an id again replaces its earlier path.
        for (var i = 0; i < asset.FileIds.Count; i++)
            _assetIdToPathMap[new AssetId(asset.Guid, asset.FileIds[i])] = new AssetPath(bundle, asset.Name, i);
    }

    /// <summary>Templates and scenes that are registered in code don't need a catalogue entry.</summary>
    private AssetPath? PathOf(AssetId? id)
    {
        if (id is null)
            return null;
        if (_assetIdToPathMap.TryGetValue(id, out var path))
            return path;
        // The guid itself serves as the name here, and only file id 0 qualifies, because objects
        // inside an asset need a mapped position.
        return id is { FileId: 0, Guid: { } name } && (Host.Scenes.Knows(name) || _store.Templates(name) != null)
            ? new AssetPath(null, name, 0)
            : null;
    }

    private IEnumerable<BundlesLoadTaskInternal> LiveTasks()
    {
        // Iterates over a copy, so that the list may change while a caller handles a task between
        // two steps.
        foreach (var reference in _loadTasks.ToArray())
        {
            if (reference.TryGetTarget(out var task) && !task.IsDisposed)
                yield return task;
        }
    }

    private void UnloadUnused(Scene _) => UnloadUnused();

    /// <summary>
    /// Only notes the request, so no bundle is unloaded inside the event handler.
    /// </summary>
    private void UnloadUnused() => _unloadUnusedAssetBundlesPending = true;

    /// <summary>Separate from the manager, since it is set before the manager exists.</summary>
    private sealed class Repository
    {
        public Func<string>? Provider { get; set; }
    }
}
