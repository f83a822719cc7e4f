/*
 * Follows two special shells, one of fire and one of smoke, from a player's account through a shot
 * in a room to the report after the match. Ada shoots Bob on a plain map, and each effect is
 * checked on the server or on the clients while it lasts and again after it should have ended. The
 * stock is then compared in three places: the server's profile, Ada's own client and the match
 * report.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;

namespace Duskroll.Tests.Rooms;

public sealed class RoomAmmoTests
{
    /// <summary>Special shells from purchase to use: equipped in the garage, fired in a room, seen by the other player, and taken from the
    /// stock.</summary>
    [Fact]
    public void SpecialShellsDoTheirWorkForAllAndAreUsedUp()
    {
        using var match = new RoomMatch();
        AmmoData fire, smoke;
        using (match.Room.Host.Enter())
            (fire, smoke) = (Find("Fire"), Find("Smoke"));
        var account = match.Seats[0].Account;
        // Stock and equipment are set before Ada joins. Two fire shells and one smoke shell show
        // both cases: one kind has a shell left, the other runs out.
        account.equippedAmmos = [fire.UniqueId, smoke.UniqueId, UniqueId.Empty];
        account.ammoCollection = new() { [fire.UniqueId] = 2, [smoke.UniqueId] = 1 };
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        var (shooter, victim) = (ada.TrueTank!, bob.TrueTank!);
        victim.UserProfile!.Stats.Deaths = 0;

        Shoot(fire);
        var energy = victim.Energy;
        // Read now, because the flame's controller is gone once the fire has burnt out.
        var ratio = match.Room.Host.Scenes.Find<FlameAmmoController>()!.DamageRatio;
        foreach (var player in match.Players)
        {
            var burning = Assert.Single(player.Host.Scenes.FindAll<FlameAmmoController>());
            Assert.Equal((shooter.UserId, victim.UserId), (burning.Owner!.UserId, burning.Target!.UserId));
        }
        match.Step(70);
        // The flame takes energy twice in these steps, each time rounded up on its own: a ratio of
        // 0.05 and 110 energy would give 2 * 6 = 12, not 11.
        Assert.Equal(energy - (2 * (int)MathF.Ceiling(ratio * victim.MaxEnergy)), victim.Energy);
        match.Step(70);
        Assert.All(match.Players, player => Assert.Empty(player.Host.Scenes.FindAll<FlameAmmoController>()));

        Shoot(smoke);
        Assert.True(bob.Tank!.IsInBlinding);
        Assert.False(ada.Tank!.IsInBlinding);
        match.Step(160);
        Assert.False(bob.Tank.IsInBlinding);

        // When the last special shell is fired, the gun selects the standard ammo, which never runs out.
        Assert.True(ada.Tank.SelectedAmmo.Standard);
        Assert.Equal((1, 0), (shooter.UserProfile!.GetAmmoAmount(fire), shooter.UserProfile.GetAmmoAmount(smoke)));
        // Runs in Ada's host, since App and GameData.Current depend on the current one.
        ada.Do(() => Assert.Equal((1, 0), (App.UserProfile!.CountHeld(Find("Fire")), App.UserProfile!.CountHeld(Find("Smoke")))));
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        // The report comes from another thread, so the steps must also wait in real time.
        match.StepUntilWorked(() => match.Reports.Count == 1);
        var used = match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[0].UserId).Stats.ConsumedAmmo;
        Assert.Equal((-1, -1), (used[fire.UniqueId].Diff, used[smoke.UniqueId].Diff));
        Assert.DoesNotContain(match.Logged, line => line.StartsWith("Error", StringComparison.Ordinal));

        AmmoData Find(string name) => GameData.Current.Ammo.First(ammo => ammo.Name == name);

        void Shoot(AmmoData ammo)
        {
            // Counts hits, despite its name. The loop below presses the button until one more hit
            // is registered, for at most 300 steps, as the gun may still be loading.
            var shots = shooter.UserProfile!.Stats.Hits;
            shooter.Object.Position = Vector3.Zero;
            // Twelve units along the line of fire, which works only because the shooter has just
            // been put at the origin.
            victim.Object.Position = shooter.FireDirection * 12;
            match.Step(15);
            ada.Do(
                () => ada.Host.Scenes.Find<GameHud>()!.GetBelow<AmmoSelector>(inactive: true)!
                    .SelectAmmo(App.NetworkManager.Ammo.Get(ammo.UniqueId)));
            for (var i = 0; i < 300 && shooter.UserProfile.Stats.Hits == shots; i++)
            {
                ada.Do(() => ada.Tank!.FireButtonState(true));
                match.Step();
            }
            ada.Do(() => ada.Tank!.FireButtonState(false));
            match.Step(8);
        }
    }
}
