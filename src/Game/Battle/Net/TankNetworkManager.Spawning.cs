using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Core.Assets;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Spawning and removing of tanks. All removals must pass through here, since lookups by id return the first match.
public sealed partial class TankNetworkManager
{
    public SpawnPoints SpawnPoints { get; }

    /// <summary>Position where a tank of this team spawns or respawns.</summary>
    public SceneObject? SelectSpawnPoint(GameTeam team, bool firstPoint) => SpawnPoints.Select(team, firstPoint);

    /// <summary>Spawns a tank that the authority announced; its state follows. Returns null when no tank has this template.</summary>
    public SceneObject? Spawn(Vector3 position, Guid templateId)
    {
        var data = Duroz.FirstOrDefault(t => t.PrefabAssetId == templateId);
        if (data?.Prefab?.Make() is not { } made)
            return null;
        made.Position = position;
        var tank = made.Get<TankController>()!;
        AddToClient(tank);
        Host.Scenes.Current.Add(made);
        LoadTankVisual(tank, data);
        return made;
    }

    /// <summary>Spawns the tank of a player or bot on the authority. Returns null without an equipped tank or a free spawn point.</summary>
    public TankController? InstantiateTank(BattleProfile profile, bool getFirstPoint)
    {
        if (profile.EquippedTank is not { Prefab: { } template } item)
        {
            ServerLogger.LogError($"Could not find equipped tank to instantiate tank for player: {profile.PublicId} (team {profile.Team})");
            return null;
        }
        if (SelectSpawnPoint(profile.Team, getFirstPoint) is not { } point)
        {
            ServerLogger.LogError($"Could not find spawn point to instantiate tank for player: {profile.PublicId} (team {profile.Team})");
            return null;
        }
        var made = template.Make();
        made.SetPose(point.Position, point.Rotation);
        Host.Scenes.Current.Add(made);
        var tank = made.Get<TankController>()!;
        tank.Network.TemplateId = item.Data.PrefabAssetId;
        Introduce(tank, profile, item);
        tank.SetVisual(ServerTankVisual.Instance);
        return tank;
    }

    public void Unspawn(SceneObject item)
    {
        Log.Info($"Unspawned {item.Name}");
        // When this player's own connection is lost, the others are still in the battle.
        if (item.Get<TankController>() is { } tank && SpawnedOnClient.Remove(tank) && LocalClient?.Connection is not { IsConnected: false })
            GameHud.BattleLogJoinedLeft(tank, false);
        item.Destroy();
    }

    /// <summary>Assigns the tank to its driver and subscribes to its events.</summary>
    private void Introduce(TankController tank, BattleProfile profile, TankData.Item item)
    {
        tank.Tank = item;
        tank.UserProfile = profile;
        tank.EventFired += TankFired;
        tank.EventHitReceived += TankCheckKill;
        tank.AddSkill(profile.EquippedTechSkill);
        tank.AddAmmoSkill();
        tank.Reset();
    }

    /// <summary>Adds a tank to those that the player sees; it is announced when it is ready.</summary>
    public void AddToClient(TankController tank)
    {
        tank.EventInitialized -= TankInitializedClient;
        tank.EventInitialized += TankInitializedClient;
        SpawnedOnClient.Add(tank);
    }

    /// <summary>Loads a tank's model. Without a HUD nobody sees it, and none is loaded.</summary>
    public void LoadTankVisual(TankController tank, TankData data)
    {
        if (GameHud != NullGameHud.Instance)
            StartRoutine(LoadVisual(tank, data));
    }

    /// <summary>An installed model appears at once; others are downloaded while the tank is already driving.</summary>
    private IEnumerator LoadVisual(TankController tank, TankData data)
    {
        using var bundles = AssetManager.LoadBundlesTask(data.PrefabVisual);
        if (!bundles.IsFinished)
        {
            yield return bundles;
            if (!tank.Exists())
                yield break;
        }
        var model = bundles.Exception != null ? FindVisual(data.PrefabVisual) : bundles.LoadAsset<Template>(data.PrefabVisual!);
        if ((model ?? FindVisual(Duroz[0].PrefabVisual))?.Make() is not { } made)
            yield break;
        made.Position = tank.Object.Position;
        Host.Scenes.Current.Add(made);
        if (made.GetBelow<ITankVisual>() is not { } visual)
            yield break;
        tank.SetVisual(visual);
        visual.InstantSync();
        tank.CameraFollowLocalPlayer();
        tank.ApplyCustoms();
    }

    private Template? FindVisual(ObjectTemplateId? id) => id?.Guid is { } name ? Host.Get<Templates>().Find(name) : null;
}
