using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// What the authority reports, made seen and felt on this run. Reports about tanks that are not here are passed over.
public sealed partial class TankNetworkManager
{
    private GameTeam _localPlayerTeam = GameTeam.None;

    /// <summary>A power-up, told by its number, hit a tank, told by its player's id.</summary>
    public event Action<short, short>? PowerUpHitEvent;

    /// <summary>A skill of a player's tank went on or off.</summary>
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

    /// <summary>The local player's own tank was hit.</summary>
    public void OnShotReceived(in WorldEvent shot)
    {
        if (shot.Kind == WorldEvent.Type.TankShot && FindBoth(shot, out var who, out var target))
            Receive(shot, who, target);
    }

    /// <summary>A shot of the local player counted.</summary>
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

    /// <summary>Shows at whom a card is at work, and lets the player's own card follow it.</summary>
    public void ActivatePowerUpCardEnergyIcon(short casterId, UniqueId cardId, SceneObject powerUp) =>
        GameHud.PowerUpCardEnergyBar(casterId, cardId, powerUp);

    /// <summary>Marks a card's effect on the map.</summary>
    public void CreatePowerUpIcon(PowerUpCardData? card, TankController caster, SceneObject target) =>
        GameHud.CreatePowerUpIcon(
            target, card?.MinimapIcon, GameRules is { IsTeams: true } ? caster.Team == LocalController?.Team : caster == LocalController);

    /// <summary>A tank was cured: whoever watches it sees no more flames or ice on it.</summary>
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
            victim.DieByNobody();
            // Where a life is all one has, who leaves alive falls.
            if (victim.DontRespawn)
                GameHud.BattleLogJoinedLeft(victim, false);
            return;
        }
        var assistant = TankControllerFromId(kill.AssistId);
        if (killer.IsLocalPlayer)
            PraiseKill(kill, killer);
        else if (victim.IsOwner)
            GameHud.SetEnergyBarsRevengeIcon(killer.UserId);
        if (killer.IsLocalPlayer || victim.IsLocalPlayer)
            ReportKill(kill, killer, victim);
        victim.ClientKilled(killer, kill.KillCam);
        if (kill.KillCam)
            StartKillCam(killer, victim);
        if (assistant is { IsLocalPlayer: true })
        {
            GameHud.ShowAccolade(KillAccolades.Assist, 0, "");
            GameHud.ShowAccolade(KillAccolades.Score, kill.AssistScore, "");
        }
        GameHud.BattleLogKilled(killer, victim, assistant);
    }

    /// <summary>A tank is ready on this run.</summary>
    private void TankInitializedClient(TankController tank)
    {
        if (tank.IsLocalPlayer)
        {
            _localPlayerTeam = tank.Team;
            GameHud.SetLocalPlayer(tank);
            if (!ClientState.Started)
                BeginMatch(tank);
        }
        else
        {
            GameHud.BattleLogJoinedLeft(tank, true);
        }
        // The overlay knows two sides: the player's own is A, whatever the team is called.
        foreach (var each in SpawnedOnClient)
            GameHud.SetTeam(each.UserId, each.Team == _localPlayerTeam ? GameTeam.A : GameTeam.B);
    }

    /// <summary>The local player is in: the battle counts, and costs what it costs.</summary>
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
                // The local player was told of the own tank's hits already.
                if (!target.IsLocalPlayer)
                    Receive(report, who, target);
                GameHud.BattleLogHit(who.UserProfile!.Nickname, target.UserProfile!.Nickname);
                break;
            case WorldEvent.Type.TankFired when TankControllerFromId(report.WhoId) is { } who:
                who.ClientFired(
                    AmmoOf(report), report.HitPoint, report.HitNormal, TankControllerFromId(report.TargetId) is null or { IsAlive: true });
                break;
            // Whom it hit was told at once.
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

    /// <summary>The last shot itself is shown, and counted, after its kill was told.</summary>
    private void ReportKill(in KillEvent kill, TankController killer, TankController victim)
    {
        var other = killer.IsLocalPlayer ? victim : killer;
        if (other.UserProfile is not { } profile)
            return;
        var area = (TankController.TankArea)kill.HitArea;
        // The standard shell has no number; neither has a card, but that strikes no side.
        var ammo = kill.Ammo == UniqueId.Empty && area == TankController.TankArea.None
            ? "none"
            : (Ammo.Get(kill.Ammo) ?? StandardAmmo).Name;
        var (tier, distance) = (other.Tank?.Tier ?? 0, victim.DistanceTo(killer));
        if (killer.IsLocalPlayer)
            Analytics.MatchKill(profile.PublicId, ammo, tier, distance, $"{area}", AccountlessBots, MatchInfo);
        else
            Analytics.MatchDeath(
                profile.PublicId, ammo, tier, distance,
                $"{area}",
                AccountlessBots,
                victim.TimesHit + (area == TankController.TankArea.None ? 0 : 1),
                MatchInfo);
    }

    private void PraiseKill(in KillEvent kill, TankController killer)
    {
        if (kill.FirstKill)
            GameHud.ShowAccolade(KillAccolades.FirstKill, 0, "");
        if (kill.ComboMultiplier > 0)
            GameHud.ShowAccolade(KillAccolades.DoubleKill + Math.Min(kill.ComboMultiplier, 4) - 1, 0, "");
        if (killer.WhoKilledMe == kill.TargetId)
        {
            killer.WhoKilledMe = -1;
            GameHud.ShowAccolade(KillAccolades.Revenge, 0, "");
            GameHud.SetEnergyBarsRevengeIcon(-1);
        }
        GameHud.ShowAccolade(KillAccolades.Score, kill.Score, "");
    }

    /// <summary>Shows the last shot of a match once more, and then its victim's end.</summary>
    private void StartKillCam(TankController killer, TankController victim)
    {
        var camera = Host.Scenes.Find<IGameCamera>();
        if (Host.Scenes.Find<IKillCam>() is not { } killCam)
        {
            Finish();
            return;
        }
        var pivot = killer.TurretTransform;
        camera?.DisableOrbit();
        if (!killer.IsLocalPlayer || killer.ScopeActive)
        {
            GameHud.UpdateScope(false, 0, 0);
            camera?.StandBehind(pivot);
        }
        GameHud.DisableCanvas();
        killCam.StartKillCam(pivot.Position, victim.Object.Position + (Vector3.UnitY * 1.2f), false, Finish);

        void Finish()
        {
            if (victim.Exists() && !victim.SkipKillFeedback)
                victim.Explode();
            GameHud.EnableCanvas();
            // The winner can drive on until the result comes.
            if (killer.Exists() && killer.IsLocalPlayer)
            {
                camera?.EnableOrbit();
                camera?.Shake(0.1f, 0.75f, 6, false);
            }
        }
    }

    private bool FindBoth(in WorldEvent report, out TankController who, out TankController target)
    {
        who = TankControllerFromId(report.WhoId)!;
        target = TankControllerFromId(report.TargetId)!;
        return who != null && target != null;
    }

    private AmmoData AmmoOf(in WorldEvent report) => Ammo.Get(report.Ammo) ?? StandardAmmo;
}
