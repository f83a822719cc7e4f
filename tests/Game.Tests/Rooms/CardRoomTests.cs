/*
 * Plays power-up cards in a RoomMatch, where a server room and its clients advance together by
 * Step, 30 steps to a second. Tank is the client's copy of a player's tank and TrueTank is the
 * server's, so checking both shows that an effect was decided and also arrived. Client code has to
 * run through Do, and direct calls on the server's match need match.Room.Host.Enter() first. The
 * tests wait until the tanks have spawned, stop the bots and then count steps, so the step numbers
 * are part of what is checked.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Battle.View.Cards;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;

namespace Duskroll.Tests.Rooms;

/// <summary>Power-up cards that a player plays in a room: the server decides, and all clients see the effect.</summary>
public sealed class CardRoomTests
{
    [Fact]
    public void ACardIsPlayedOnceAndSeenByAll()
    {
        using var match = new RoomMatch();
        // Two shields but one jammer: the stock left after playing shows whether a second click
        // used another card.
        var (shield, jammer) = (Card("Shield"), Card("Radio Jammer"));
        var account = match.Seats[0].Account;
        (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) =
            ([shield.UniqueId, null, jammer.UniqueId], new() { [shield.UniqueId] = 2, [jammer.UniqueId] = 1 }, true);
        var (ada, bob) = (match.Join(0), match.Join(1));
        // Eight tanks make a full match; bots fill the places that the players leave open.
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        match.Step(30);
        var deck = ada.Host.Scenes.Find<GameplayBattleDeck>()!;
        ada.Do(deck.Close);
        match.Step(20);
        // A card that is still sliding in can't be played.
        ada.Do(() =>
        {
            deck.Show();
            deck.Choose(0);
        });
        Assert.All(deck.Cards, card => Assert.False(card.IsPlayed));
        match.Step(20);
        // The empty middle slot stays in place, so the jammer is still number 2.
        Assert.Equal([true, false, true], deck.Cards.Select(card => card.CardData != null));

        // Chosen twice without a step in between, before the server can have answered. One shield
        // effect and one consumed card must result.
        ada.Do(() => deck.Choose(0));
        ada.Do(() => deck.Choose(0));
        match.Step(20);
        // Read from the server's tank, which proves that the server accepted the card; the next
        // checks cover Ada's deck and Bob's view.
        Assert.Equal(0.5f, ada.TrueTank!.Effects.ArmorModifier.Current);
        Assert.True(deck.Cards[0] is { Activated: true, ControllerAttached: true });
        Assert.Single(bob.Host.Scenes.FindAll<ShieldPowerUpController>());
        Assert.Equal(shield.UniqueId, Assert.Single(ada.TrueTank!.UserProfile!.Stats.ConsumedCards).CardId);
        // One card of this kind is left in stock, so its slot keeps it for the next battle.
        ada.Do(
            () => Assert.Equal(
                (1, shield.UniqueId),
                (App.UserProfile!.Inventory.GetAmount(
                    ada.Manager.PowerUpCards[shield.UniqueId].CreateItem()), App.UserProfile!.BattleDeck![0]!.UniqueId)));

        // The server ignores an empty slot, a spent one, an unknown one and another player's tank. It still answers, or the button would
        // wait forever.
        ada.Do(deck.Cards[1].PowerUpRequested);
        // Sent straight through the connection, past the deck's own checks, so the server has to
        // refuse each slot: empty, spent, beyond the end and negative.
        foreach (var slot in (short[])[1, 0, 9, -1])
            ada.Do(
                () => ada.Manager.LocalClient!.Connection!.Send(
                    BattleMessages.PlayPowerUpCard,
                    new PowerUpCardEvent { WhoId = bob.Tank!.UserId, PowerUpSlot = slot },
                    BattleMessages.EventChannel));
        match.Step(20);
        Assert.False(deck.Cards[1].IsPlayed);
        // The one controller left is the shield from before, so none of the refused messages
        // started an effect.
        Assert.Single(match.Room.Host.Scenes.FindAll<PowerUpControllerBase>());

        ada.Do(() => deck.Choose(2));
        match.Step(20);
        // The jammer affects opponents. Both players may land in the same team, so Bob's expected
        // value depends on that, while Ada is never hit by her own.
        Assert.Equal((0, bob.Tank!.Team == ada.Tank!.Team ? 0 : 1), (ada.Tank.Effects.EMP, bob.Tank.Effects.EMP));
        // Nineteen seconds outlast both cards. Their effects and controllers must then be gone
        // from the server's tank and from all clients.
        match.Step(19 * 30);
        Assert.Equal((0, 0f), (bob.Tank.Effects.EMP, ada.TrueTank!.Effects.ArmorModifier.Current));
        Assert.All(match.Players, player => Assert.Empty(player.Host.Scenes.FindAll<PowerUpControllerBase>()));
        // No card is left to play, and the deck doesn't block the battle.
        Assert.All(deck.Cards, card => Assert.True(card.Finished && !card.Active));
        Assert.DoesNotContain(match.Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>The other players couldn't dodge it yet.</summary>
    [Fact]
    public void NobodyPlaysACardBeforeTheBattleBegins()
    {
        var card = Card("Airstrike").UniqueId;
        using var match = new RoomMatch(
            "Clan Clash at Harvest Ridge",
            change: account => (account.battleDeck, account.cardCollection) = ([card, null, null], new() { [card] = 1 }));
        var ada = match.Join(0);
        match.StepUntil(() => ada.Tank != null);
        // The account has a single Airstrike. If this early attempt used it up, the second
        // attempt, ten seconds later, couldn't reach 1.
        Assert.Equal(0, Play());
        match.Step(10 * 30);
        Assert.Equal(1, Play());
        // Players see the place that will be hit.
        Assert.Equal(new Vector3(9, 0, 5), ada.Host.Scenes.Find<AirstrikePowerUpController>()!.CastPosition);

        // Returns the total number of cards consumed so far, as the server's tank records it, and
        // not the result of this one attempt. The ten steps give the request time to reach the
        // server.
        int Play()
        {
            ada.Do(() => ada.Tank!.ActivateCardPowerUp(0, new Vector3(9, 0, 5)));
            match.Step(10);
            return ada.TrueTank!.UserProfile!.Stats.ConsumedCards.Count;
        }
    }

    [Fact]
    public void ACardsHitIsToldOnceToEachPlayer()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.Tank != null && bob.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        var told = new List<string>();
        ada.Manager.PowerUpHitEvent += (_, card) => told.Add($"Ada {card}");
        bob.Manager.PowerUpHitEvent += (_, card) => told.Add($"Bob {card}");
        // Raised on the server, so each client learns of it through a message, whichever side of
        // the hit it is on.
        using (match.Room.Host.Enter())
            match.Match.PowerUpHit(bob.TrueTank!, ada.TrueTank!, 0.1f, 7);
        match.Step(20);
        // Sorted, because the order in which the two clients are told doesn't matter. A repeated
        // message would add a third entry.
        Assert.Equal(["Ada 7", "Bob 7"], told.Order());
    }

    [Fact]
    public void WhoIsFrozenTwiceStandsUntilBothTimesAreOver()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.Tank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        // Freezing needs two opponents, so that the two effects have different sources.
        var enemies = match.Match.ValidBotControllers.Where(bot => bot.Team != ada.TrueTank!.Team).ToList();
        var card = Card("Frozen Ammo");
        Freeze(enemies[0]);
        match.Step(30);
        Freeze(enemies[1]);
        // The second freeze starts 30 steps after the first. Now the first is 15 steps past its
        // end and the second has 15 steps to go, so one controller is left and Ada must still be
        // frozen.
        match.Step((int)(((SupportCardData)card).Duration * 30) - 15);
        Assert.Single(match.Room.Host.Scenes.FindAll<FrozenAmmoPowerUpController>());
        Assert.Equal((true, true), (ada.TrueTank!.Effects.IsFrozen, ada.Tank!.Effects.IsFrozen));
        // Goes 15 steps beyond the end of the second freeze.
        match.Step(30);
        Assert.Equal((false, false), (ada.TrueTank.Effects.IsFrozen, ada.Tank.Effects.IsFrozen));

        // The freeze outlasts the tank that caused it, and the client predicts it until the server ends it.
        Freeze(enemies[0]);
        match.Step(10);
        // Damage equal to the tank's whole energy destroys it 10 steps after its hit.
        using (match.Room.Host.Enter())
            enemies[0].InflictDamage(enemies[0].Energy, ada.TrueTank, null);
        match.Step(30);
        Assert.Equal((true, true), (ada.TrueTank.Effects.IsFrozen, ada.Tank.Effects.IsFrozen));
        // 10 + 30 steps have passed since the hit, and the full duration less 20 more ends 20
        // steps after the freeze should be over.
        match.Step((int)(((SupportCardData)card).Duration * 30) - 20);
        Assert.Equal((false, false), (ada.TrueTank.Effects.IsFrozen, ada.Tank.Effects.IsFrozen));

        // Using the card only arms the enemy; the shot that follows carries the freeze to Ada.
        // Both happen on the server, inside the room's host, which is left when the method
        // returns.
        void Freeze(TankController enemy)
        {
            using var _ = match.Room.Host.Enter();
            match.Match.UsePowerUp(match.Match.PowerUpCards[card.UniqueId], enemy);
            ada.TrueTank!.InflictDamage(1, enemy, new ShotDamageSource(match.Match.StandardAmmo));
        }
    }

    /// <summary>Inputs that were sent before the effect ended on the server arrive after it: they must cause no correction.</summary>
    [Fact]
    public void NobodyIsPulledBackWhenHisNitroEnds()
    {
        using var match = new RoomMatch(seats: 1);
        // A delay of 75 ms is a little over two steps, so some inputs are under way at any moment.
        // The fixed seed makes the run repeatable.
        var ada = match.Join(
            0, line => new PoorLine(line, Host.Current.Clock.Source, seed: 1) { Delay = TimeSpan.FromMilliseconds(75) });
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        PowerUp nitro;
        using (match.Room.Host.Enter())
            nitro = match.Match.UsePowerUp(Card("Nitro"), ada.TrueTank!)!;
        // Waits for the last second of the effect, so that the 60 steps below cover its end.
        match.StepUntil(() => nitro.Controller!.Timer > nitro.Time - 1);
        var corrections = new List<float>();
        // Subscribed this late to leave out corrections from the start of the match or the effect.
        ada.Tank!.Corrected += corrections.Add;
        for (var step = 0; step < 60; step++)
        {
            ada.Steer(tank => tank.MoveDirection(Vector2.UnitY));
            match.Step();
        }
        Assert.Equal(0, ada.Tank.Effects.MovementModifier.Current);
        Assert.Empty(corrections);
    }

    /// <summary>The server tells its position only ten times a second.</summary>
    [Fact]
    public void ASeekerDrivesEvenly()
    {
        using var match = new RoomMatch(seats: 1);
        var ada = match.Join(0);
        ada.Do(() => BattleEffects.Register(ada.Host.Get<Templates>()));
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        match.Prolong();
        using (match.Room.Host.Enter())
            match.Match.UsePowerUp(Card("Seeker"), ada.TrueTank!);
        match.Step(20);
        // Follows the drawn model on the client, as that is what has to move smoothly between the
        // server's messages.
        var model = ada.Host.Scenes.Find<SeekerLook>()!.Object.Find("Seeker")!;
        var (place, speed) = (model.Position, 0f);
        // With ten positions a second and 30 steps, two of three steps bring no news. Without
        // smoothing, a speed of 12 would show as 0, 0, 36; here neighbouring steps may differ by 2
        // at most.
        for (var step = 0; step < 60; step++)
        {
            match.Step();
            var now = Vector3.Distance(place, model.Position) / Clock.PhysicsDelta;
            // The first step has no earlier speed to compare with.
            if (step > 0)
                Assert.Equal(speed, now, 2f);
            (place, speed) = (model.Position, now);
        }
        // A model that stands still would also be even, so the speed itself is checked too.
        Assert.InRange(speed, 10, 16);
    }

    /// <summary>
    /// Looks the card up in the game data of a short-lived host, so it works before a match exists.
    /// Cards have the same ids in the match's own host. An unknown name throws.
    /// </summary>
    internal static PowerUpCardData Card(string name)
    {
        using var host = new Host(new ManualTime());
        return host.Get<GameData>().Cards.First(card => card.Name == name);
    }
}
