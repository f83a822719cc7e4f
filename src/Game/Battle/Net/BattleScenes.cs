using Duskroll.Battle.Maps;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Registers the battle scenes: each has the match's own objects and a loader that adds the map.</summary>
public static class BattleScenes
{
    /// <summary>Network id of the game status, the same on all sides.</summary>
    private const uint StatusId = 1;

    public static void Register(Host host)
    {
        var data = host.Get<GameData>();
        BattleMaps.Register(host, data.Maps.Append(data.OnboardingBattle.MapSceneData));
        foreach (var play in data.Plays.Append(data.OnboardingBattle).Append(data.OnboardingArena))
        {
            if (play.PlayScene?.Guid is { } name)
                host.Scenes.Register(name, Make);
        }
    }

    /// <summary>Several plays share a scene: the match knows the play and its map.</summary>
    private static void Make(Scene scene)
    {
        var manager = App.NetworkManager;
        var play = manager.GetPlayData(manager.MatchInfo!.PlayDataId);
        AddTagged(scene, new GameStatus { Network = { SceneId = StatusId } });
        AddTagged(scene, new BattleChat());
        AddTagged(scene, new InGamePowerUpCardController());
        AddTagged(scene, new ItemsSpawner { Enabled = false });
        AddTagged(scene, new LootSpawner { Enabled = false });
        switch (play.Mode.GameMode)
        {
            case GameMode.Conquest: AddTagged(scene, new ConquestController()); break;
            case GameMode.CaptureTheFlag: AddTagged(scene, new CaptureTheFlagController()); break;
        }
        if (!play.GetGameRulesInfo().CanRespawn)
            AddTagged(scene, new PlayerStatsController());
        scene.Add(new MapLoader(manager.Map ?? play.MapSceneData));
    }

    private static void AddTagged(Scene scene, Component part)
    {
        part.Object.Name = part.Object.Tag = part.GetType().Name;
        scene.Add(part);
    }
}
