using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;
using HudTexts = Duskroll.Battle.Texts;

namespace Duskroll.Tests.Rooms;

/// <summary>Leaving a battle and coming back neither saves a player anything nor earns anything.</summary>
public sealed class LeavingTests
{
    /// <summary>Leaving destroys the player's tank. The respawn delay is the usual one however soon the player returns, and unused cards
    /// are kept.</summary>
    [Theory]
    [InlineData("nearly destroyed", 1, false)]
    [InlineData("nearly destroyed", 1, true)]
    [InlineData("whole", 0, true)]
    [InlineData("destroyed", 1, true)]
    public void WhoComesBackWaitsAsAfterAnyDeath(string condition, int kills, bool isInAHurry)
    {
        var (card, other) = (CardRoomTests.Card("Shield").UniqueId, CardRoomTests.Card("Radio Jammer").UniqueId);
        using var match = new RoomMatch(change: account =>
            (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) =
                ([card, null, other], new() { [card] = 1, [other] = 1 }, true));
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var (attacker, tank, helper) = (ada.TrueTank!, bob.TrueTank!, match.Match.ValidBotControllers.First());
        var (profile, explosions) = (tank.UserProfile!, 0);
        profile.ConsumeCard(0);
        ada.Manager.TankControllerFromId(tank.UserId)!.Exploded += () => explosions++;
        var death = match.Time.GetUtcNow();
        if (condition != "whole")
        {
            tank.InflictDamage(tank.MaxEnergy / 10, helper, null);
            tank.InflictDamage(condition == "destroyed" ? tank.Energy : tank.Energy - 5, attacker, null);
        }
        if (condition == "destroyed")
            match.Step(3 * 30);
        bob.Do(bob.Manager.Leave);
        match.StepUntil(() => tank.Destroyed || (tank.IsDead && match.Match.SpawnedOnServer[tank.UserId].HasLeft));
        match.Forget(bob);
        if (!isInAHurry)
            match.StepUntil(() => tank.Destroyed);

        var again = match.Join(1);
        match.StepUntil(() => again.Tank != null);
        var next = again.TrueTank!;
        Assert.True(next.IsDead && again.Tank!.IsDead);
        Assert.Same(profile, next.UserProfile);
        Assert.Equal([null, null, other], again.Tank.UserProfile!.BattleDeck!.Select(static held => held?.UniqueId));
        match.StepUntil(() => next.IsAlive && again.Tank.IsAlive);
        Assert.InRange((match.Time.GetUtcNow() - death).TotalSeconds, 10, 10.5);
        Assert.Equal(next.MaxEnergy, next.Energy);
        Assert.Equal((kills, kills, kills), (attacker.UserProfile!.Stats.Kills, profile.Stats.Deaths, explosions));
    }

    /// <summary>The account server must hear that the player is back, or it takes the battle for lost when the result is late.</summary>
    [Fact]
    public void TheAccountsHearThatSomebodyFightsOnAfterAll()
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        var id = match.Seats[1].UserId;
        bob.Do(bob.Manager.Leave);
        match.StepUntilWorked(() => match.Left.Count == 1);
        match.Forget(bob);
        var again = match.Join(1);
        match.StepUntil(() => again.Tank != null);
        match.StepUntilWorked(() => match.Left.Count == 2);
        Assert.Equal([(id, false), (id, true)], match.Left);
    }

    /// <summary>A lost connection costs no life: the tank keeps its state, and no enemy scores for it.</summary>
    [Theory]
    [InlineData("stutters", 0)]
    [InlineData("breaks", 25)]
    [InlineData("ends with his game", 50)]
    public void ALostConnectionCostsNoLife(string how, int seconds)
    {
        using var match = new RoomMatch();
        PoorLine? line = null;
        var ada = match.Join(0);
        var bob = match.Join(1, good => line = new PoorLine(good, Host.Current.Clock.Source, seed: 5)
        {
            Delay = TimeSpan.FromMilliseconds(100), Jitter = TimeSpan.FromMilliseconds(20), Loss = 0.05f,
        });
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var (attacker, tank) = (ada.TrueTank!, bob.TrueTank!);
        tank.InflictDamage(tank.Energy - 5, attacker, null);
        if (how == "stutters")
        {
            for (var gap = 0; gap < 5; gap++)
            {
                line!.Delay = TimeSpan.FromSeconds(1);
                match.Step(30);
                line.Delay = TimeSpan.FromMilliseconds(100);
                match.Step(60);
            }
        }
        else if (how == "breaks")
        {
            match.Match.SpawnedOnServer[tank.UserId].Connection!.Disconnect();
            match.Step(seconds * 30);
            bob.Do(bob.Manager.Reconnect);
        }
        else
        {
            match.Forget(bob);
            match.Step(seconds * 30);
            bob = match.Join(1);
        }
        match.StepUntil(() => bob.Tank is { IsAlive: true });
        match.Step(30);
        Assert.Same(tank, bob.TrueTank);
        Assert.Equal((5, 5), (tank.Energy, bob.Tank!.Energy));
        Assert.Equal((0, 0), (attacker.UserProfile!.Stats.Kills, tank.UserProfile!.Stats.Deaths));
    }

    /// <summary>A clash pays the other team for a player who leaves. Paid each time, a friend in the other legion could decide the war by
    /// leaving again and again.</summary>
    [Fact]
    public void InAClashOfLegionsEachPlayerWhoLeavesIsPaidForOnce()
    {
        using var match = new RoomMatch("Clan Clash at Harvest Ridge");
        match.AddScripted(0).Plays = false;
        var price = 0;
        for (var time = 0; time < 4; time++)
        {
            var friend = match.AddScripted(1);
            friend.Plays = false;
            match.StepUntil(() => match.Match.PlayersCount == 2);
            match.StopBots();
            var tank = match.Match.SpawnedOnServer.Values.Single(client => client.Seat == match.Seats[1]).TankController!;
            price = 2 * ScoresMath.KillScore(false, tank.Tank!.Tier);
            friend.LocalClient!.RemovePlayer();
            match.StepUntil(() => match.Match.PlayersCount == 1);
            friend.Object.Destroy();
        }
        Assert.Equal(price, match.Match.TeamScores.Values.Sum());
    }

    /// <summary>The battle goes on with bots, or a player could secure a lead by leaving.</summary>
    [Fact]
    public void AClashOfLegionsIsFoughtToItsEndWhoeverLeaves()
    {
        using var match = new RoomMatch("Clan Clash at Harvest Ridge", seats: 1);
        match.AddScripted(0).Plays = false;
        match.StepUntil(() => match.Match.PlayersCount == 1);
        match.Room.GiveUp(match.Seats[0].UserId);
        match.Step(60 * 30);
        Assert.Empty(match.Reports);
        match.Room.Host.Scenes.Find<GameStatus>()!.GameTime = 1;
        match.StepUntilWorked(() => match.Room.IsOver);
        Assert.Single(match.Reports);
    }

    /// <summary>The player has left the results already, though the tank still burns: the best of the others wins.</summary>
    [Fact]
    public void WhoLeavesInTheLastMomentTakesNobodysVictory()
    {
        using var match = new RoomMatch("Free for All at Harvest Ridge");
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null && match.Match.Count == 8);
        match.StopBots();
        var tank = bob.TrueTank!;
        (ada.TrueTank!.UserProfile!.Stats.Score, tank.UserProfile!.Stats.Score) = (400, 500);
        tank.InflictDamage(1, match.Match.ValidBotControllers.First(), null);
        bob.Do(bob.Manager.Leave);
        match.StepUntil(() => tank.IsDead);
        match.Room.Host.Scenes.Find<GameStatus>()!.EndGame(0);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        var first = match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[0].UserId).Info;
        Assert.Equal((1, true), (first.BattlefieldRank, ((MatchEndUserInfo)first).Victory));
    }

    /// <summary>A bot takes the leaving player's seat and gives it back. If another bot went instead, the player could get rid of a rival
    /// with each death.</summary>
    [Fact]
    public void AReturningPlayerReplacesTheBotInTheSeat()
    {
        using var match = new RoomMatch("Free for All at Harvest Ridge");
        var ada = match.AddScripted(0);
        match.AddScripted(1).Plays = ada.Plays = false;
        match.StepUntil(() => match.Match is { PlayersCount: 2, Count: 8 });
        match.StopBots();
        var bots = match.Match.ValidBots.ToList();
        foreach (var bot in bots)
            bot.UserProfile.Stats.Score = 100;
        for (var time = 0; time < 3; time++)
        {
            ada.LocalClient!.RemovePlayer();
            match.StepUntil(() => match.Match is { PlayersCount: 1, Count: 8 });
            match.StopBots();
            ada.Object.Destroy();
            ada = match.AddScripted(0);
            ada.Plays = false;
            match.StepUntil(() => match.Match is { PlayersCount: 2, Count: 8 });
        }
        Assert.Equal(bots.Select(static bot => bot.PlayerId).Order(), match.Match.ValidBots.Select(static bot => bot.PlayerId).Order());
    }

    /// <summary>A player who left gets a tank again however late it is, but pay only after fighting for half of the battle. After a lost
    /// connection the tank was there all the time, and that counts.</summary>
    [Theory]
    [InlineData(40, 30, false, true)]
    [InlineData(20, 50, false, false)]
    [InlineData(20, 50, true, true)]
    public void WhoComesBackForTheEndIsPaidIfHeWasThereForHalfOfTheBattle(int there, int away, bool isLineBroken, bool isPaid)
    {
        using var match = new RoomMatch();
        var (ada, bob) = (match.Join(0), match.Join(1));
        match.StepUntil(() => ada.TrueTank != null && bob.TrueTank != null);
        match.Prolong();
        match.StopBots();
        match.Step(there * 30);
        if (!isLineBroken)
            bob.Do(bob.Manager.Leave);
        match.Step(30);
        match.Forget(bob);
        match.Step(away * 30);
        var status = match.Room.Host.Scenes.Find<GameStatus>()!;
        status.GameTime = 7;
        var again = match.Join(1);
        match.StepUntil(() => again.Tank != null, 5);
        var fought = CountBattles();
        match.StepUntilWorked(() => match.Reports.Count > 0 && !again.Manager.IsActive);
        Assert.Equal(!isPaid, match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[1].UserId).HasGivenUp);

        // The client shows no rewards that the account doesn't get.
        Assert.Equal((isPaid, fought + (isPaid ? 1 : 0)), (again.Manager.Result != null, CountBattles()));
        var message = again.Host.Scenes.Find<GameErrorPopup>();
        Assert.Equal(!isPaid, message is { Active: true } && message.GetAllBelow<Label>().Any(label => label.Text == HudTexts.MatchOver));

        int CountBattles()
        {
            using var _ = again.Host.Enter();
            return App.UserProfile!.Stats.Battles;
        }
    }
}
