using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// Events from the authority, shown to the local player. Events about tanks that don't exist here are ignored.
public sealed partial class TankNetworkManager
{
    private GameTeam _localPlayerTeam = GameTeam.None;

    /// <summary>Raised when a power-up hit a tank, with the power-up's id and the tank's player id.</summary>
    public event Action<short, short>? PowerUpHitEvent;

    /// <summary>Raised when a tank's skill was activated or deactivated, with the player id.</summary>
    public event Action<short, bool>? SkillActivationEvent;

    public TankController? TankControllerFromId(short id)
    {
        foreach (var tank in SpawnedOnClient)
        {
            if (tank.UserId == id)
                return tank.Exists() ? tank : null;
        }
        return null;
    }

    public void OnWorldEvents(NetworkMessageList<WorldEvent> events)
    {
        for (var i = 0; i < events.Count; i++)
            OnWorldEvent(events[i]);
    }

    /// <summary>The local player's tank was hit.</summary>
    public void OnShotReceived(in WorldEvent shot)
    {
        if (shot.Kind == WorldEvent.Type.TankShot && FindBoth(shot, out var who, out var target))
            Receive(shot, who, target);
    }

    /// <summary>A shot of the local player was confirmed.</summary>
    public void OnShotFired(in WorldEvent shot)
    {
        if (shot.Kind == WorldEvent.Type.TankFired)
            TankControllerFromId(shot.WhoId)?.ClientFiredShot(AmmoOf(shot));
    }

    public void OnPowerUpHit(in WorldEvent hit)
    {
        if (FindBoth(hit, out _, out _))
            PowerUpHitEvent?.Invoke(hit.TargetId, hit.HitArea);
    }

    public void OnSkillActivation(in WorldEvent change) => HandleSkillActivation(TankControllerFromId(change.WhoId), change.Active);

    public void HandleSkillActivation(TankController? tank, bool active)
    {
        if (tank.Exists())
            SkillActivationEvent?.Invoke(tank.UserId, active);
    }

    /// <summary>Shows an active card on its caster's energy bar, and its progress on the local player's own card.</summary>
    public void ActivatePowerUpCardEnergyIcon(short casterId, UniqueId cardId, SceneObject powerUp) =>
        GameHud.PowerUpCardEnergyBar(casterId, cardId, powerUp);

    /// <summary>Marks a card's effect on the minimap.</summary>
    public void CreatePowerUpIcon(PowerUpCardData? card, TankController caster, SceneObject target) =>
        GameHud.CreatePowerUpIcon(target, card?.MinimapIcon, IsFriend(caster));

    /// <summary>Ends burning or freezing on a tank that was cured.</summary>
    public void EndAilments(UserMessage cured, Ailment kind)
    {
        foreach (var ailment in TankControllerFromId(cured.UserId)?.TankBody.GetAllBelow<IAilment>(inactive: true) ?? [])
        {
            if (ailment.Kind == kind)
                ailment.End();
        }
    }

    public void OnKilled(in KillEvent kill)
    {
        if (kill.Kind != WorldEvent.Type.TankKilled || TankControllerFromId(kill.TargetId) is not { } victim)
            return;
        if (TankControllerFromId(kill.WhoId) is not { } killer)
        {
            victim.DieWithoutKiller();
            if (victim.IsLocalPlayer)
                GameHud.ShowKiller(null);
            // In modes without respawn, a player who leaves alive is destroyed first.
            if (victim.DontRespawn)
                GameHud.BattleLogJoinedLeft(victim, false);
            return;
        }
        new KillFeedback(this, kill, killer, victim).Show(TankControllerFromId(kill.AssistId));
    }

    /// <summary>A tank's data and model are ready.</summary>
    private void TankInitializedClient(TankController tank)
    {
        if (tank.IsLocalPlayer)
        {
            _localPlayerTeam = tank.Team;
            GameHud.SetLocalPlayer(tank);
            if (!ClientState.Started)
                BeginMatch(tank);
        }
        // After a reconnection, the others have been there before.
        else if (KnowsOwnSide || !ClientState.Started)
        {
            GameHud.BattleLogJoinedLeft(tank, true);
        }
        // For the HUD, A is always the local player's side.
        foreach (var each in SpawnedOnClient)
            GameHud.SetTeam(each.UserId, each.Team == _localPlayerTeam ? GameTeam.A : GameTeam.B);
    }

    /// <summary>The local player has joined: reports the match's start and deducts its fuel.</summary>
    private void BeginMatch(TankController tank)
    {
        Analytics.MatchStart(
            OfflineMode ? 0 : LocalClient?.Connection?.Ping ?? 0, MatchInfo, SpawnedOnClient.Count, GameRules?.Mode, PartyMembers,
            Tournament);
        if (!tank.OfflineLocalPlayer && !_isPaid && App.UserProfile is { HasFreeEnergy: false } player
            && MatchInfo != null && PlayDatas.Get(MatchInfo.PlayDataId) is { } play)
            player.Energy -= play.Mode.EnergyCost;
        ClientState.Started = true;
    }

    private void OnWorldEvent(in WorldEvent report)
    {
        switch (report.Kind)
        {
            case WorldEvent.Type.TankShot when FindBoth(report, out var who, out var target):
                // Hits on the local player are reported separately, see OnShotReceived.
                if (!target.IsLocalPlayer)
                    Receive(report, who, target);
                GameHud.BattleLogHit(who.UserProfile!.Nickname, target.UserProfile!.Nickname);
                break;
            case WorldEvent.Type.TankFired when TankControllerFromId(report.WhoId) is { } who:
                who.ClientFired(
                    AmmoOf(report), report.HitPoint, report.HitNormal, TankControllerFromId(report.TargetId) is null or { IsAlive: true });
                break;
            // The hit player gets a separate message, without delay.
            case WorldEvent.Type.PowerUpHit when TankControllerFromId(report.TargetId) is { IsLocalPlayer: false }:
                OnPowerUpHit(report);
                break;
            case WorldEvent.Type.SkillActivation when TankControllerFromId(report.WhoId) is { IsLocalPlayer: false } who:
                HandleSkillActivation(who, report.Active);
                break;
        }
    }

    private void Receive(in WorldEvent shot, TankController who, TankController target) => target.ClientReceiveShot(
        who, AmmoOf(shot), shot.HitDamage, shot.HitPoint, shot.HitNormal, (TankController.TankArea)shot.HitArea);

    private bool FindBoth(in WorldEvent report, out TankController who, out TankController target)
    {
        who = TankControllerFromId(report.WhoId)!;
        target = TankControllerFromId(report.TargetId)!;
        return who != null && target != null;
    }

    private AmmoData AmmoOf(in WorldEvent report) => Ammo.Get(report.Ammo) ?? StandardAmmo;
}
