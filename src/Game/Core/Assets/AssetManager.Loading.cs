/*
 * Turns requests for assets into tasks over their bundles, and answers whether those bundles are
 * open or at hand. LoadBundlesTask registers each request in _loadTasks, where AdvanceLoads picks
 * it up. BundlesOf gives the ordered bundle list for requests, queries and the background queue,
 * while SubObjects defines the numbering by which a file id index finds a template's child.
 */
using Duskroll.Core.Assets.Unused;
using Duskroll.Engine.Assets;

namespace Duskroll.Core.Assets;

// Requests for the bundles of assets.
public sealed partial class AssetManager
{
    public static BundlesLoadTask LoadBundlesTask(params AssetId?[] assetIds)
    {
        var manager = Instance;
        var task = new BundlesLoadTaskInternal(manager, assetIds);
        task.Initialize();
        // Only a weak reference is kept, so a request that its caller lets go of is dropped like a
        // disposed one once it has been collected.
        manager?._loadTasks.Add(new(task));
        return task;
    }

    [Unused]
    public static BundlesLoadTask LoadBundlesTask(IEnumerable<AssetId?> assetIds) => LoadBundlesTask(assetIds.ToArray());

    /// <summary>True when all bundles of these assets are open.</summary>
    [Unused]
    public static bool AreAssetIdsLoaded(params IEnumerable<AssetId?> ids) => AreAll(ids, static b => b.IsLoaded);

    /// <summary>True when these assets can be loaded without a download.</summary>
    public static bool AreAssetIdsAvailable(params IEnumerable<AssetId?> ids) => AreAll(ids, static b => b.IsAvailable);

    /// <summary>
    /// False without a manager or when an id is unknown. The ids are copied to a list because they
    /// are gone through twice.
    /// </summary>
    private static bool AreAll(IEnumerable<AssetId?> ids, Predicate<AssetBundleState> condition) =>
        Instance is { } manager && ids.ToList() is var all && all.TrueForAll(id => manager.PathOf(id) != null)
            && manager.BundlesOf(all).TrueForAll(condition);

    /// <summary>The loaded objects; each template is followed by templates of its children.</summary>
    internal static IEnumerable<object> SubObjects(IEnumerable<object> loaded)
    {
        // A template with children A and B gives the template at 0, A at 1 and B at 2; only direct
        // children are listed. One instance is made to read their names and then destroyed.
        foreach (var item in loaded)
        {
            yield return item;
            if (item is not Template template)
                continue;
            var sample = template.Make();
            var names = sample.Children.Select(c => c.Name).ToList();
            sample.DestroyNow();
            for (var i = 0; i < names.Count; i++)
            {
                // Each lambda needs its own copy, as the loop variable is shared and would have
                // moved on by the time the lambda runs.
                var place = i;
                yield return new Template(names[i], () => Child(template, place));
            }
        }
    }

    private static SceneObject Child(Template template, int place)
    {
        var whole = template.Make();
        var child = whole.Children[place];
        // Taken off its parent first, or it would be destroyed with the whole.
        child.SetParent(null);
        whole.DestroyNow();
        return child;
    }

    /// <summary>Bundles of these assets without duplicates, dependencies first.</summary>
    private List<AssetBundleState> BundlesOf(IEnumerable<AssetId?> ids)
    {
        var bundles = new OrderedSet<AssetBundleState>();
        foreach (var id in ids)
        {
            if (PathOf(id)?.AssetBundleState is not { } bundle)
                continue;
            bundles.AddRange(bundle.DependenciesIndexes.Select(i => _assetBundlesStates[i]));
            bundles.Add(bundle);
        }
        return [.. bundles];
    }

    // These hold a reference to the task that they were created by, which keeps its bundles open.
    private sealed class AssetLoadTaskInternal(BundlesLoadTask owner, AssetLoad request, int fileIdIndex)
        : AssetBundleLoadAssetTask(request)
    {
        /// <summary>
        /// Not read anywhere, but the manager's reference is weak, so this one keeps the request
        /// from being collected.
        /// </summary>
        private readonly BundlesLoadTask _owner = owner;

        protected override object? GetAsset() => SubObjects(AllAssets).ElementAtOrDefault(fileIdIndex);
    }

    private sealed class AssetLoadTaskInternal<TAsset>(BundlesLoadTask owner, AssetLoad request, int fileIdIndex)
        : AssetBundleLoadAssetTask<TAsset>(request)
        where TAsset : class
    {
        private readonly BundlesLoadTask _owner = owner;

        public override TAsset? Asset => SubObjects(AllAssets).ElementAtOrDefault(fileIdIndex) as TAsset;
    }

    private sealed class SceneLoadTaskInternal(BundlesLoadTask owner, string name, SceneMode mode) : SceneLoadTask(name, mode)
    {
        private readonly BundlesLoadTask _owner = owner;
    }
}
