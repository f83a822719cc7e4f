using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

/// <summary>How the player of this run sees and hears of a tank's end.</summary>
internal sealed class KillFeedback(TankNetworkManager match, KillEvent kill, TankController killer, TankController victim)
{
    private IGameHud Hud => match.GameHud;

    public void Show(TankController? assistant)
    {
        if (killer.IsLocalPlayer)
            Praise();
        else if (victim.IsOwner)
            Hud.SetEnergyBarsRevengeIcon(killer.UserId);
        if (killer.IsLocalPlayer || victim.IsLocalPlayer)
            Report();
        victim.ClientKilled(killer, kill.KillCam);
        if (kill.KillCam)
            ShowAgain();
        if (assistant is { IsLocalPlayer: true })
        {
            Hud.ShowAccolade(KillAccolades.Assist, 0, "");
            Hud.ShowAccolade(KillAccolades.Score, kill.AssistScore, "");
        }
        Hud.BattleLogKilled(killer, victim, assistant);
    }

    private void Praise()
    {
        if (kill.FirstKill)
            Hud.ShowAccolade(KillAccolades.FirstKill, 0, "");
        if (kill.ComboMultiplier > 0)
            Hud.ShowAccolade(KillAccolades.DoubleKill + Math.Min(kill.ComboMultiplier, 4) - 1, 0, "");
        if (killer.WhoKilledMe == kill.TargetId)
        {
            killer.WhoKilledMe = -1;
            Hud.ShowAccolade(KillAccolades.Revenge, 0, "");
            Hud.SetEnergyBarsRevengeIcon(-1);
        }
        Hud.ShowAccolade(KillAccolades.Score, kill.Score, "");
    }

    /// <summary>The last shot itself is shown, and counted, after its kill was told.</summary>
    private void Report()
    {
        var other = killer.IsLocalPlayer ? victim : killer;
        if (other.UserProfile is not { } profile)
            return;
        var area = (TankController.TankArea)kill.HitArea;
        // The standard shell has no number; neither has a card, but that strikes no side.
        var ammo = kill.Ammo == UniqueId.Empty && area == TankController.TankArea.None
            ? "none"
            : (match.Ammo.Get(kill.Ammo) ?? match.StandardAmmo).Name;
        var (tier, distance) = (other.Tank?.Tier ?? 0, victim.DistanceTo(killer));
        if (killer.IsLocalPlayer)
            Analytics.MatchKill(profile.PublicId, ammo, tier, distance, $"{area}", match.AccountlessBots, match.MatchInfo);
        else
            Analytics.MatchDeath(
                profile.PublicId, ammo, tier, distance,
                $"{area}",
                match.AccountlessBots,
                victim.TimesHit + (area == TankController.TankArea.None ? 0 : 1),
                match.MatchInfo);
    }

    /// <summary>Shows the last shot of a match once more, and then its victim's end.</summary>
    private void ShowAgain()
    {
        var camera = match.Host.Scenes.Find<IGameCamera>();
        if (match.Host.Scenes.Find<IKillCam>() is not { } killCam)
        {
            Finish();
            return;
        }
        var pivot = killer.TurretTransform;
        camera?.DisableOrbit();
        if (!killer.IsLocalPlayer || killer.ScopeActive)
        {
            Hud.UpdateScope(false, 0, 0);
            camera?.StandBehind(pivot);
        }
        Hud.DisableCanvas();
        killCam.StartKillCam(pivot.Position, victim.Object.Position + (Vector3.UnitY * 1.2f), false, Finish);

        void Finish()
        {
            if (victim.Exists() && !victim.SkipKillFeedback)
                victim.Explode();
            Hud.EnableCanvas();
            // The winner can drive on until the result comes.
            if (killer.Exists() && killer.IsLocalPlayer)
            {
                camera?.EnableOrbit();
                camera?.Shake(0.1f, 0.75f, 6, false);
            }
        }
    }
}
