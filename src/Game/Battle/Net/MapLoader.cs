using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Loads the scenes of a battle's map into the battle: the map, the HUD and what all maps share. Objects with a
/// <see cref="TankSpawnPoint"/> are where tanks spawn.</summary>
public sealed class MapLoader(MapSceneData mapSceneData) : Component
{
    /// <summary>Raised once, after the last scene.</summary>
    public event Action? EventFinishedLoadingScenes;

    private AssetManager.BundlesLoadTask? _bundles;

    public bool IsScenesLoaded { get; private set; }

    protected override void OnStart() => StartRoutine(Load());

    protected override void OnDestroyed() => _bundles?.Dispose();

    /// <summary>Prefers the map's downloaded bundle, which stays open during the battle, to the installed version.</summary>
    private IEnumerator Load()
    {
        yield return _bundles = AssetManager.LoadBundlesTask(mapSceneData.MapScene);
        if (_bundles.Exception is { } error)
            Log.Info($"Loading the bundle of the map failed, using the installed one: {error.Message}");
        yield return Add(mapSceneData.MapScene);
        yield return Add(mapSceneData.HudScene);
        yield return Add(mapSceneData.BaseScene);
        IsScenesLoaded = true;
        EventFinishedLoadingScenes?.Invoke();
    }

    /// <summary>Skips a scene that isn't registered.</summary>
    private SceneLoad? Add(SceneAssetId? scene)
    {
        if (scene?.Guid is { } name && Host.Scenes.Knows(name))
            return Host.Scenes.Load(name, additive: true);
        Log.Warning($"Map scene {scene?.Guid} is not registered");
        return null;
    }
}
