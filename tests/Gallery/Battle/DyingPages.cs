/*
 * Stages the end of a battle with a single life. LastLifePage.Act does nothing until 7.5 s, then
 * holds the player and one enemy face to face for half a second, and at 8 s calls Strike once.
 * Subclasses change who is destroyed by overriding Strike or Decide, or keep the events and only
 * take the picture later. Decide is reached through DecisionPage.Strike, which first removes all
 * other tanks.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Battle;

/// <summary>A battle with a single life. The player is destroyed, sees by whom, and can then spectate or leave.</summary>
internal class LastLifePage : BattlePage
{
    private const float DuelTime = 7.5f;
    private const float ShotTime = 8;

    private TankController? _enemy;
    private bool _done;

    public override string Name => "battle/last-life";

    public override float ShotAfter => 12;

    protected override PlayData Play => GameData.Current.Plays.First(play => play.Mode.GameMode == GameMode.LastManStanding);

    protected override void Act(float time, TankController player)
    {
        if (time < DuelTime)
            return;
        // Chosen once and kept, so that Confront and Strike deal with the same tank.
        _enemy ??= App.NetworkManager.SpawnedOnClient.First(tank => tank != player && tank.IsAlive);
        if (time < ShotTime)
            Confront(player, _enemy);
        else if (!_done)
            Strike(player, _enemy);
        // Set after the check above, so Strike runs in the first call from 8 s on and in no later
        // one.
        _done = time >= ShotTime;
    }

    /// <summary>
    /// The player loses here; DecisionPage overrides this to end the whole battle.
    /// </summary>
    protected virtual void Strike(TankController player, TankController enemy) => Destroy(player, enemy);

    protected static void Destroy(TankController victim, TankController killer) =>
        victim.InflictDamage(9999, killer, new ShotDamageSource(killer.StandardAmmo));

    /// <summary>Places both tanks face to face in the open.</summary>
    private static void Confront(TankController player, TankController enemy)
    {
        const float Distance = 26;
        var (from, physics) = (player.Object.Position + new Vector3(0, 1.5f, 0), player.Host.Get<PhysicsWorld>());
        // Tries 36 headings and takes the first free one. If all are blocked, neither tank is
        // moved.
        for (var yaw = 0; yaw < 360; yaw += 10)
        {
            var way = Maths.Euler(0, yaw, 0).Rotate(Vector3.UnitZ);
            // A sphere of radius 1.4 is sent 32 far, and a heading counts as free if it gets at
            // least 31. That leaves some room behind the enemy at 26. Tanks are left out of the
            // mask, so they don't block the way.
            if (physics.MoveSphere(from, 1.4f, way, Distance + 6, ~(1 << Layers.Tank)) < Distance + 5)
                continue;
            Place(player, player.Object.Position, yaw);
            Place(enemy, player.Object.Position + (way * Distance), yaw + 180);
            return;
        }
    }

    private static void Place(TankController tank, Vector3 position, float yaw)
    {
        // Hull, turret and turret target get the same yaw, so the gun points straight ahead and
        // has no turn left to make.
        tank.ForceState(new UserState
        {
            Position = position, Rotation = yaw, TurretRotation = yaw, TurretTargetRotation = yaw, Shells = 1, Reload = 1,
        });
        tank.TurretAngle(0);
    }
}

internal sealed class SpectatorPage : LastLifePage
{
    private bool _watches;

    public override string Name => "battle/spectator";

    public override float ShotAfter => 16;

    protected override void Act(float time, TankController player)
    {
        // Runs first, because the player has to be destroyed at 8 s before he can spectate.
        base.Act(time, player);
        // Calls SpectateGame once, in the first call after 12 s; the flag is updated only
        // afterwards.
        if (time > 12 && !_watches)
            player.Host.Scenes.Find<GameHud>()!.SpectateGame();
        _watches = time > 12;
    }
}

/// <summary>The replay of the shot that decided the battle; here the player's own.</summary>
internal class DecisionPage : LastLifePage
{
    public override string Name => "battle/decision";

    public override float ShotAfter => 9;

    protected override void Strike(TankController player, TankController enemy)
    {
        // Leaves just the player and the enemy, so that Decide settles the battle. The list is a
        // copy, as the query would otherwise still be running while tanks are destroyed.
        foreach (var tank in App.NetworkManager.SpawnedOnClient.Where(tank => tank != player && tank != enemy && tank.IsAlive).ToList())
            Destroy(tank, player);
        Decide(player, enemy);
    }

    protected virtual void Decide(TankController player, TankController enemy) => Destroy(enemy, player);
}

/// <summary>Some seconds later: the camera shows surviving tanks, before the player has chosen to spectate.</summary>
internal sealed class OutlivedPage : LastLifePage
{
    public override string Name => "battle/last-life-later";

    /// <summary>
    /// Same events as in LastLifePage, but seen 8 s after the player's destruction instead of 4.
    /// </summary>
    public override float ShotAfter => 16;
}

/// <summary>The score table after the decision.</summary>
internal sealed class LifeTablePage : DecisionPage
{
    public override string Name => "battle/decision-result";

    /// <summary>
    /// Leaves 12 s after the deciding shot, while DecisionPage itself takes its picture after one.
    /// </summary>
    public override float ShotAfter => 20;
}

/// <summary>The replay from behind the tank that destroyed the player.</summary>
internal sealed class DefeatPage : DecisionPage
{
    public override string Name => "battle/decision-lost";

    /// <summary>
    /// Victim and killer change places. The other tanks are gone by then, so the player's loss ends
    /// the battle.
    /// </summary>
    protected override void Decide(TankController player, TankController enemy) => Destroy(player, enemy);
}
