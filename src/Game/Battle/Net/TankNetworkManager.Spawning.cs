using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Core.Assets;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// How tanks come to this run and leave it. They leave through here, always: whoever is looked up by id is the first one
// that has it.
public sealed partial class TankNetworkManager
{
    public SpawnPoints SpawnPoints { get; }

    /// <summary>The place at which a tank of a team enters, or enters again.</summary>
    public SceneObject? SelectSpawnPoint(GameTeam team, bool firstPoint) => SpawnPoints.Select(team, firstPoint);

    /// <summary>Makes a tank that an authority told of; its state is read afterwards. None for a template that no tank has.</summary>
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

    /// <summary>Makes the tank of a player or a bot on the side that decides. None without a tank to drive or a place for it.</summary>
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
        if (item.Get<TankController>() is { } tank && SpawnedOnClient.Remove(tank))
            GameHud.BattleLogJoinedLeft(tank, false);
        item.Destroy();
    }

    /// <summary>Makes a tank somebody's, and listens to what it does.</summary>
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

    /// <summary>Lets the player know of a tank: it is announced when it is ready.</summary>
    public void AddToClient(TankController tank)
    {
        tank.EventInitialized -= TankInitializedClient;
        tank.EventInitialized += TankInitializedClient;
        SpawnedOnClient.Add(tank);
    }

    /// <summary>Gives a tank its model, or that of the first tank. Where no overlay lies over the battle, nobody sees it: it gets
    /// none.</summary>
    public void LoadTankVisual(TankController tank, TankData data)
    {
        if (GameHud != NullGameHud.Instance)
            StartRoutine(LoadVisual(tank, data));
    }

    /// <summary>A model that is here is there at once; another one comes while the tank drives already.</summary>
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
