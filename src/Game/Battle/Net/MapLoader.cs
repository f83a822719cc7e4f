using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Adds the scenes that make up a battle's map to the battle: the map itself, the overlay, and what all maps share. A map
/// tells where tanks enter by the <see cref="TankSpawnPoint"/>s on its objects.</summary>
public sealed class MapLoader(MapSceneData mapSceneData) : Component
{
    /// <summary>Raised once, when the last scene is there.</summary>
    public event Action? EventFinishedLoadingScenes;

    private AssetManager.BundlesLoadTask? _bundles;

    public bool IsScenesLoaded { get; private set; }

    protected override void OnStart() => StartRoutine(Load());

    protected override void OnDestroyed() => _bundles?.Dispose();

    /// <summary>The map's newest state comes in a bundle, which stays open as long as the battle; without one there is what is
    /// installed.</summary>
    private IEnumerator Load()
    {
        yield return _bundles = AssetManager.LoadBundlesTask(mapSceneData.MapScene);
        if (_bundles.Exception is { } error)
            Log.Info($"The map is the installed one: {error.Message}");
        yield return Add(mapSceneData.MapScene);
        yield return Add(mapSceneData.HudScene);
        yield return Add(mapSceneData.BaseScene);
        IsScenesLoaded = true;
        EventFinishedLoadingScenes?.Invoke();
    }

    /// <summary>A scene that this run doesn't have is passed over.</summary>
    private SceneLoad? Add(SceneAssetId? scene)
    {
        if (scene?.Guid is { } name && Host.Scenes.Knows(name))
            return Host.Scenes.Load(name, additive: true);
        Log.Warning($"There is no map scene {scene?.Guid}");
        return null;
    }
}
