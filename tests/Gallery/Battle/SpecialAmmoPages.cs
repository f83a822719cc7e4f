/*
 * Stages hits by one kind of shell without a real shot. Act waits 2.5 seconds, arranges the tanks
 * once through SetUp, and then registers hits directly on the target at intervals. The isTaken
 * flag swaps shooter and target, which turns the same code into a page where the player is hit.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;

namespace Duskroll.Gallery.Battle;

/// <summary>A special shell hits an enemy again and again; or the player, with <paramref name="isTaken"/>.</summary>
internal abstract class SpecialAmmoPage(string ammo, bool isTaken = false) : BattlePage
{
    private bool _isSetUp;
    /// <summary>
    /// Starts at 0, so the first hit comes right after the setup. From 2.5 seconds the next is due
    /// at 9.5, after the screenshot at 4.6.
    /// </summary>
    private float _next;

    public override string Name => $"ammo/{ammo.ToLowerInvariant()}{(isTaken ? "-taken" : "")}";

    public override float ShotAfter => 4.6f;

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f)
            return;
        // SetUp and the hit index into this list, so the other team must have at least two spawned
        // tanks.
        var others = App.NetworkManager.SpawnedOnClient.Where(tank => tank.Team != player.Team).Take(2).ToList();
        var ahead = player.FireDirection;
        if (!_isSetUp)
            SetUp(player, others, ahead);
        if (time < _next)
            return;
        _next = time + 7;
        var shell = GameData.Current.Ammo.First(a => a.Name == ammo);
        var (by, target) = isTaken ? (others[0], player) : (player, others[0]);
        target.FullRecover();
        // The point lies 2 units from the target towards the shooter and 1 up, and the vector
        // after it points the same way. For an enemy that is against the player's aim, for the
        // player along it.
        target.ServerRegisterUserShot(
            by, shell,
            target.Object.Position + Vector3.UnitY + (ahead * (isTaken ? 2 : -2)),
            isTaken ? ahead : -ahead, TankController.TankArea.Front);
    }

    private void SetUp(TankController player, List<TankController> others, Vector3 ahead)
    {
        _isSetUp = true;
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        player.MoveDirection(Vector2.Zero);
        // Switching off the controller stops new orders, and the zero direction ends the one a bot
        // may still be following.
        foreach (var bot in player.Host.Scenes.FindAll<AIController>())
        {
            bot.Enabled = false;
            bot.MyTankController.MoveDirection(Vector2.Zero);
        }
        // With the player at the origin and ahead as (0, 0, 1), the cross product is (1, 0, 0), so
        // the two stand at (-3, 0, 11) and (-8, 0, 16).
        others[0].Object.Position = player.Object.Position + (ahead * 11) - (Vector3.Cross(Vector3.UnitY, ahead) * 3);
        others[1].Object.Position = player.Object.Position + (ahead * 16) - (Vector3.Cross(Vector3.UnitY, ahead) * 8);
        foreach (var tank in others.Append(player))
        {
            tank.UserProfile!.Profile.EquippedAmmoDatas = [.. GameData.Current.Ammo.Select(a => a.CreateItem())];
            tank.AddAmmoSkill();
        }
    }

    public sealed class Fire() : SpecialAmmoPage("Fire");

    public sealed class FireTaken() : SpecialAmmoPage("Fire", isTaken: true);

    public sealed class Electromagnetic() : SpecialAmmoPage("Electromagnetic");

    public sealed class ElectromagneticTaken() : SpecialAmmoPage("Electromagnetic", isTaken: true);

    public sealed class HighExplosive() : SpecialAmmoPage("High-Explosive");

    public sealed class Smoke() : SpecialAmmoPage("Smoke");

    public sealed class SmokeTaken() : SpecialAmmoPage("Smoke", isTaken: true);
}
