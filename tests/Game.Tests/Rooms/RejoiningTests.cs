/*
 * Checks that a player whose connection ends during a battle finds his screen as it was after
 * joining again. Both tests put Bob on seat 1 of a RoomMatch, which steps the server and all
 * clients together, and first bring him into a state worth keeping: boosted and marked by his
 * killer, or dead and watching others. Then they end his connection, let him rejoin the same seat
 * and compare what his own client's scenes show.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Tests.Rooms;

/// <summary>Players who come back into a running battle. Much of what the others see was sent only once, as an event.</summary>
public sealed class RejoiningTests
{
    /// <summary>The HUD shows the same pictures as before: the active boost and card, the skill's streak, the killer's mark and all energy
    /// bars, although the player was blinded when the connection was lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoComesBackSeesTheSameAsBefore(bool isRestarted)
    {
        using var match = new RoomMatch(change: static account =>
        {
            // Runs once for each seat while RoomMatch is being built, so both players get this
            // card and skill. The ids come from game data, which needs a host, and this one lives
            // only for the lookup.
            using var host = new Host(new ManualTime());
            var data = host.Get<GameData>();
            var card = data.Cards.First(static card => card.Name == "Nitro").UniqueId;
            account.duroz![0].techSkill = data.Skills.First(static skill => skill.Name == "Hot Streak").UniqueId;
            (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) = ([card], new() { [card] = 1 }, true);
        });
        var (ada, bob) = (Join(0), Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        var (tank, enemy) = (bob.TrueTank!, match.Match.ValidBotControllers.First(bot => bot.Team != bob.Tank!.Team));
        // Damage equal to all his energy destroys the tank in one blow. The two waits make sure
        // that Bob's client has seen both the death and the respawn before the test goes on.
        tank.InflictDamage(tank.Energy, enemy, null);
        match.StepUntil(() => bob.Tank!.IsDead);
        match.StepUntil(() => bob.Tank!.IsAlive);
        using (match.Room.Host.Enter())
            enemy.ServerRegisterUserShot(tank, tank.StandardAmmo, default, Vector3.UnitY, TankController.TankArea.Front);
        // At 30 steps a second this is more than five seconds, longer than the shield after a
        // respawn.
        match.Step(170);
        using (match.Room.Host.Enter())
            tank.ActivatePowerUp(ItemType.DamagePowerUpItem);
        bob.Do(() =>
        {
            bob.Tank!.ActivatePowerUp(ItemType.DamagePowerUpItem);
            bob.Host.Scenes.Find<GameplayBattleDeck>()!.Choose(0);
        });
        match.Step(30);
        // Listed before the smoke is fired, so the expected pictures are those of a player who
        // isn't blinded.
        var before = ListPictures();
        using (match.Room.Host.Enter())
        {
            var smoke = GameData.Current.Ammo.First(static ammo => ammo.Name == "Smoke");
            SpecialAmmoController.Fire(smoke.AmmoSkill!.SpecialAmmo.AmmoPrefab, enemy, tank, smoke);
        }
        match.StepUntil(() => bob.Tank!.IsInBlinding);

        if (isRestarted)
        {
            // Bob's old client is no longer stepped and sends no disconnect, so the new one claims
            // a seat that the server has not been told is free. ListPictures captures the variable
            // and thus reads the new client from here on.
            match.Forget(bob);
            bob = Join(1);
        }
        else
        {
            match.Match.Server!.Connections.First(line => match.Match.GetClient(line)?.Seat == match.Seats[1]).Disconnect();
            // Without this wait, the old tank would satisfy the later wait for a tank at once,
            // before the reconnect had done anything.
            match.StepUntil(() => bob.Tank == null);
            bob.Do(bob.Manager.Reconnect);
        }
        match.StepUntil(() => bob.Tank != null);
        // Energy bars of new tanks appear after some seconds.
        match.Step(150);
        Assert.Equal(before, ListPictures());
        var boost = bob.Tank!.GetAllBelow<TankRelatedPowerUp>().Single(static boost => boost.IsActive);
        var gauge = bob.Host.Scenes.Find<PowerUpIconItem>()!.GetAllBelow<Image>().Single(static image => image.Fill == ImageFill.ToTop);
        Assert.Equal(boost.TimeLeft / boost.PowerUpData.ActiveTime, gauge.FillAmount, 0.01f);
        // The others haven't joined again. A restarted game lists them, as for each new player.
        if (!isRestarted)
            Assert.Empty(bob.Host.Scenes.Find<GameHud>()!.GetAllBelow<TextFeedLine>());

        RoomPlayer Join(int seat)
        {
            var player = match.Join(seat);
            player.Do(static () => TankVisuals.Register(GameData.Current.Tanks, Host.Current.Get<Templates>()));
            return player;
        }

        // Sorted, because a rejoin may create the images in another order. Images without a
        // picture count as empty strings, so a missing or additional image also makes the lists
        // differ.
        List<string> ListPictures() =>
        [
            .. bob.Host.Scenes.Find<GameHud>()!.GetAllBelow<Image>().Where(static image => image.GetAbove<ScoresWindow>() == null)
                .Select(static image => image.Picture?.Path ?? "").Order(StringComparer.Ordinal),
        ];
    }

    /// <summary>Players who have lost their only life are asked once whether they want to watch.</summary>
    [Fact]
    public void WhoWatchesTheOthersGoesOnWatching()
    {
        using var match = new RoomMatch("No Way Back at Quarry Nine");
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match is { Count: 8, StatsController.IsFilling: false });
        match.StopBots();
        // Fetched once and used to the end: this client keeps running, and only its connection is
        // replaced.
        var (tank, hud) = (bob.TrueTank!, bob.Host.Scenes.Find<GameHud>()!);
        tank.InflictDamage(tank.Energy, match.Match.ValidBotControllers.First(bot => bot.Team != tank.Team), null);
        var scores = hud.GetBelow<ScoresWindow>(inactive: true)!;
        match.StepUntil(() => scores.IsOpen);
        bob.Do(hud.SpectateGame);
        match.StepUntil(() => !scores.IsOpen, 5);
        match.Match.Server!.Connections.First(line => match.Match.GetClient(line)?.Seat == match.Seats[1]).Disconnect();
        match.StepUntil(() => bob.Tank == null);
        bob.Do(bob.Manager.Reconnect);
        match.StepUntil(() => bob.Tank != null);
        // Gives the scores window a second in which it could wrongly open again.
        match.Step(30);
        Assert.False(scores.IsOpen);
        Assert.True(bob.Host.Scenes.Find<SpectatorController>()!.CurrentSpectator is { Destroyed: false, IsAlive: true });
    }
}
