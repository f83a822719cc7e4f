/*
 * Turns one kill event into what the local player sees and into analytics. Show is the entry: it
 * gives the killer's accolades, reports to analytics, passes the kill to the victim's tank, and
 * then handles the kill cam, the assist and the battle log. PlayKillCam ends in Finish, at once
 * when the scene has no kill cam, otherwise as the callback of the kill cam. The revenge state
 * lives in the killer's WhoKilledMe, which ShowAccolades resets.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

/// <summary>Shows and reports a tank's destruction to the local player: accolades, kill cam, battle log and analytics.</summary>
internal sealed class KillFeedback(TankNetworkManager match, KillEvent kill, TankController killer, TankController victim)
{
    private IGameHud Hud => match.GameHud;

    public void Show(TankController? assistant)
    {
        if (killer.IsLocalPlayer)
            ShowAccolades();
        else if (victim.IsOwner)
            Hud.SetEnergyBarsRevengeIcon(killer.UserId);
        if (killer.IsLocalPlayer || victim.IsLocalPlayer)
            Report();
        victim.ClientKilled(killer, kill.KillCam);
        if (kill.KillCam)
            PlayKillCam();
        if (assistant is { IsLocalPlayer: true })
        {
            Hud.ShowAccolade(KillAccolades.Assist, 0, "");
            Hud.ShowAccolade(KillAccolades.Score, kill.AssistScore, "");
        }
        Hud.BattleLogKilled(killer, victim, assistant);
    }

    private void ShowAccolades()
    {
        if (kill.FirstKill)
            Hud.ShowAccolade(KillAccolades.FirstKill, 0, "");
        // Picks the accolade by offset from DoubleKill, so those values must be consecutive: a
        // multiplier of 1 gives DoubleKill itself, 4 gives the value three further, and 6 is
        // capped to the same one.
        if (kill.ComboMultiplier > 0)
            Hud.ShowAccolade(KillAccolades.DoubleKill + Math.Min(kill.ComboMultiplier, 4) - 1, 0, "");
        // A revenge counts once: resetting to -1 keeps the next kill of the same player from
        // matching again, and the HUD's revenge mark goes with it.
        if (killer.WhoKilledMe == kill.TargetId)
        {
            killer.WhoKilledMe = -1;
            Hud.ShowAccolade(KillAccolades.Revenge, 0, "");
            Hud.SetEnergyBarsRevengeIcon(-1);
        }
        Hud.ShowAccolade(KillAccolades.Score, kill.Score, "");
    }

    /// <summary>Called before the last hit itself is counted.</summary>
    private void Report()
    {
        // The opponent of the local player. Without a profile there is no id to report, so the
        // kill is left out of analytics.
        var other = killer.IsLocalPlayer ? victim : killer;
        if (other.UserProfile is not { } profile)
            return;
        // Also decides the hit count below: after 3 earlier hits, a death by a shell is reported
        // with 4, one with area None with 3.
        var area = (TankController.TankArea)kill.HitArea;
        // The standard shell's id is empty; so is a power-up card's, but cards hit no area of the tank.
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

    /// <summary>Plays the kill cam, then destroys the victim's tank.</summary>
    private void PlayKillCam()
    {
        var camera = match.Host.Scenes.Find<IGameCamera>();
        if (match.Host.Scenes.Find<IKillCam>() is not { } killCam)
        {
            Finish();
            return;
        }
        var pivot = killer.TurretTransform;
        camera?.DisableOrbit();
        // Only a local killer outside the scope keeps the current view; otherwise the scope is
        // closed and the camera moved behind the killer's turret.
        if (!killer.IsLocalPlayer || killer.ScopeActive)
        {
            Hud.UpdateScope(false, 0, 0);
            camera?.StandBehind(pivot);
        }
        Hud.DisableCanvas();
        killCam.StartKillCam(pivot.Position, victim.Object.Position + (Vector3.UnitY * 1.2f), false, Finish);

        // Both tanks may be gone when the kill cam ends, so each is checked again here.
        void Finish()
        {
            if (victim.Exists() && !victim.SkipKillFeedback)
                victim.Explode();
            Hud.EnableCanvas();
            // The winner can drive on until the results are shown.
            if (killer.Exists() && killer.IsLocalPlayer)
            {
                camera?.EnableOrbit();
                camera?.Shake(0.1f, 0.75f, 6, false);
            }
        }
    }
}
