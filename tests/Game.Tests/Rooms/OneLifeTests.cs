/*
 * Runs battles in which a destroyed tank stays out, and checks who wins, when the battle ends and
 * what the report says. One theory lets scripted players come and go by a seeded random choice and
 * checks the number of lives after each step. The others play out single courses: a player who
 * leaves and returns, an assist, and a battle that goes on without its only human. Time is counted
 * in steps, 30 to the second, and tanks are destroyed directly on the server by damage equal to
 * their energy.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Tests.Battle;

namespace Duskroll.Tests.Rooms;

/// <summary>Whole battles with one life for each tank, in which players join and leave at random.</summary>
public sealed class OneLifeTests
{
    private const string LastTank = "Last Tank Standing at Quarry Nine";
    private const string NoWayBack = "No Way Back at Quarry Nine";
    /// <summary>
    /// Seats for human players. Bots drive the rest of the eight tanks.
    /// </summary>
    private const int Seats = 4;

    /// <summary>There are eight lives, whoever drives the tanks. The last tank or team standing wins, and the battle ends five seconds
    /// later.</summary>
    [Theory]
    [InlineData(LastTank, 1)]
    [InlineData(LastTank, 2)]
    [InlineData(LastTank, 3)]
    [InlineData(NoWayBack, 4)]
    [InlineData(NoWayBack, 5)]
    [InlineData(NoWayBack, 6)]
    public void ABattleEndsWhenItIsDecidedWhoeverComesAndGoes(string play, int seed)
    {
        // The seed fixes the sequence of random choices, so a failing case can be run again.
        var random = new Random(seed);
        using var match = new RoomMatch(play, Seats);
        var players = new ScriptedPlayer?[Seats];
        players[0] = match.AddScripted(0);
        match.StepUntil(() => match.Match.StatsController != null);
        var (status, winners, steps) = (match.Room.Host.Scenes.Find<GameStatus>()!, default(List<TankController>), 0);
        while (status.CurrentTime < match.Match.GameRules!.TimeSeconds)
        {
            match.Step();
            // Repeated after each step because players leave and the set of bots may change during
            // the battle.
            match.StopBots();
            var tanks = match.Match.SpawnedOnServer.Values.Where(static client => client.IsValid)
                .Select(static client => client.TankController!).ToList();
            var isFull = !match.Match.StatsController!.IsFilling;
            // While the battle fills up there may be fewer than eight tanks, but at no time more.
            // Afterwards there are exactly eight, so nobody gets a second life by joining again.
            Assert.True(tanks.Count <= 8 && (!isFull || tanks.Count == 8), $"There are {tanks.Count} lives");
            if (isFull && play == NoWayBack)
                Assert.Equal(4, tanks.Count(static tank => tank.Team == GameTeam.A));
            var living = tanks.Where(static tank => tank.IsAlive).ToList();
            // Decided when one tank is left, or when those left belong to one team. The assignment
            // keeps the first such list, even if the loop finds the condition true again.
            if (isFull && (play == LastTank ? living.Count == 1 : living.TrueForAll(tank => tank.Team == living[0].Team)))
                winners ??= living;
            // Counts the steps from the decision on, including the one in which it fell. Before
            // that, one step in 60 on average brings a random event, which adds nothing to the
            // count. Afterwards nobody interferes.
            steps += winners != null ? 1 : random.Next(60) == 0 ? Meddle(match, players, living, random) : 0;
        }
        // Five seconds are 150 steps, with a little room for the steps at which the decision and
        // the end are noticed.
        Assert.InRange(steps, (5 * 30) - 1, (5 * 30) + 2);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        var report = match.Reports[0];
        var first = report.Players.Single(static player => player.Info.BattlefieldRank == 1);
        Assert.Contains(winners!, tank => tank.UserProfile!.Stats.Score == first.Stats.Score);
        // The team without anything left in the report has lost. If neither value is 0, the result
        // is None and can't match a winning side.
        if (play == NoWayBack)
            Assert.Equal(winners![0].Team, report.TeamA == 0 ? GameTeam.B : report.TeamB == 0 ? GameTeam.A : GameTeam.None);
    }

    /// <summary>A player who leaves alive loses the only life, and watches after coming back. Whether the player has given up is decided at
    /// the battle's end.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void WhoComesBackWatches(bool hasDied, bool comesBack)
    {
        using var match = new RoomMatch(LastTank, change: static account =>
        {
            // Gives the account a card in its deck, so that the check for a closed deck at the end
            // isn't met merely by an empty one.
            var card = CardRoomTests.Card("Shield").UniqueId;
            (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) = ([card, null, null], new() { [card] = 1 }, true);
        });
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 7);
        var bob = match.Join(1);
        match.StepUntil(() => bob.TrueTank != null && match.Match.Count == 8 && ada.Manager.SpawnedOnClient.Count == 8);
        match.StopBots();
        match.Prolong();
        // Longer than the player will be away, so that enough of the battle is fought.
        match.Step(70 * 30);
        match.Prolong();
        var (tank, winner) = (bob.TrueTank!, ada.TrueTank!);
        var bots = match.Match.ValidBotControllers.ToList();
        // The first bot falls before the second player does, which makes that player seventh of
        // eight in all four cases.
        Fall(bots[0]);
        if (hasDied)
            Fall(tank);
        // Taken after the kills and before the player leaves: a tank lost by leaving must not earn
        // the other player points.
        var score = winner.UserProfile!.Stats.Score;
        bob.Do(bob.Manager.Leave);
        // Waits for the other client too, which has to show the tank as destroyed.
        match.StepUntil(() => tank.IsDead && ada.Manager.TankControllerFromId(tank.UserId)!.IsDead);
        Assert.Equal(score, winner.UserProfile.Stats.Score);
        match.Forget(bob);
        // 65 seconds away, less than the 70 fought before.
        match.Step(65 * 30);
        if (comesBack)
        {
            var again = match.Join(1);
            match.StepUntil(() => again.Tank is { Spectating: true });
            // The returning player is tied to the old, destroyed tank and doesn't get a new one.
            Assert.Same(tank, again.TrueTank);
            match.Step(60);
            Assert.False(again.Host.Scenes.Find<GameplayBattleDeck>()!.Opened);
        }
        // With the remaining bots gone, only the first player's tank is left and the battle is
        // decided.
        bots.Skip(1).ToList().ForEach(Fall);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        Assert.Equal(8, match.Reports[0].Players.Count);
        var (first, other) = (Find(0), Find(1));
        Assert.True(first is { Info.BattlefieldRank: 1, HasGivenUp: false });
        // Only who left alive and stayed away has given up. Whoever died first may go, and whoever
        // came back to watch is excused.
        Assert.Equal((7, !hasDied && !comesBack), (other.Info.BattlefieldRank, other.HasGivenUp));

        void Fall(TankController victim) => victim.InflictDamage(victim.Energy, winner, null);
        MatchReport.Entry Find(int seat) => match.Reports[0].Players.Single(player => player.Info.UserId == match.Seats[seat].UserId);
    }

    /// <summary>The killer's whole team is rewarded for each death.</summary>
    [Fact]
    public void WhoAssistsIsToldAllHisPoints()
    {
        using var match = new RoomMatch(NoWayBack, seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match.Count == 8 && ada.Manager.SpawnedOnClient.Count == 8);
        match.StopBots();
        var (hud, own) = (new Battlefield.RecordingHud(), ada.TrueTank!);
        ada.Do(() => ada.Manager.GameHud = hud);
        var bots = match.Match.ValidBotControllers.ToList();
        var (mate, victim) = (bots.First(bot => bot.Team == own.Team), bots.First(bot => bot.Team != own.Team));
        // Leaves the victim one point of energy, so that the mate's single point destroys it and
        // the player gets the assist.
        victim.InflictDamage(victim.Energy - 1, own, null);
        victim.InflictDamage(1, mate, null);
        match.StepUntil(() => hud.Told.Contains("Assist"));
        // The display must end up at the server's score. Points that the client isn't told of
        // would leave it lower.
        Assert.Equal(own.UserProfile!.Stats.Score, hud.ScoreShown);
    }

    /// <summary>The only human player has lost the only life, and may watch, be at home or fight elsewhere: the battle goes on, since the
    /// team's result still counts for the account.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void ABattleGoesOnWithoutItsOnlyPlayer(bool hisSideWins, bool fightsElsewhere)
    {
        using var match = new RoomMatch(NoWayBack, seats: 1);
        var ada = match.Join(0);
        match.StepUntil(() => ada.TrueTank != null && match.Match is { Count: 8, StatsController.IsFilling: false });
        match.StopBots();
        var (status, tank) = (match.Room.Host.Scenes.Find<GameStatus>()!, ada.TrueTank!);
        var (mates, enemies) = (OfSide(true), OfSide(false));
        Fall(tank, enemies[0]);
        // The player leaves only after the client has seen the loss of the tank.
        match.StepUntil(() => ada.Tank!.IsDead);
        ada.Do(ada.Manager.Leave);
        match.StepUntil(() => !ada.Manager.IsActive);
        if (fightsElsewhere)
            match.Room.GiveUp(match.Seats[0].UserId);
        var left = status.GameTime;
        match.Step(70 * 30);
        Assert.Empty(match.Reports);
        // The clock ran down by about the 70 seconds that were stepped, so the battle wasn't
        // paused, and no report came in that time.
        Assert.InRange(left - status.GameTime, 69, 71);

        // The player's own tank is already destroyed, so the fall of the bots on either side
        // leaves that side with nobody.
        foreach (var loser in hisSideWins ? enemies : mates)
            Fall(loser, hisSideWins ? mates[0] : enemies[0]);
        match.StepUntilWorked(() => match.Reports.Count > 0);
        var own = match.Reports[0].Players.Single(static player => !player.Info.IsBot);
        // Leaving after the tank is lost doesn't count as giving up, even when the player gave up
        // the seat to fight elsewhere. Victory follows the team.
        Assert.Equal((false, hisSideWins), (own.HasGivenUp, ((MatchEndUserInfo)own.Info).Victory));
        match.StepUntilWorked(() => match.Room.IsOver);

        // Reads as (same team) == isOwn: true picks the bots on the player's side, false those on
        // the other.
        List<TankController> OfSide(bool isOwn) => [.. match.Match.ValidBotControllers.Where(bot => bot.Team == tank.Team == isOwn)];
        static void Fall(TankController victim, TankController killer) => victim.InflictDamage(victim.Energy, killer, null);
    }

    /// <summary>Has a player leave, disconnect or join at random, or a tank destroyed. The first player always stays.</summary>
    private static int Meddle(RoomMatch match, ScriptedPlayer?[] players, List<TankController> living, Random random)
    {
        var seat = random.Next(1, Seats);
        // Of the numbers 0 to 5, 0 leaves and 1 disconnects if the seat is connected. If it isn't,
        // 0 to 3 bring a new player in. 4 and 5 destroy a tank while at least two live. In the
        // other cases nothing happens, such as 2 for a connected seat.
        switch (random.Next(6))
        {
            case 0 when players[seat] is { Connection: not null } player:
                player.LocalClient!.RemovePlayer();
                break;
            case 1 when players[seat] is { Connection: not null } player:
                player.StopClient();
                break;
            case < 4 when players[seat] is not { Connection: not null }:
                // Removes the former client's object before a new one takes over its seat.
                players[seat]?.Object.Destroy();
                players[seat] = match.AddScripted(seat);
                break;
            case > 3 when living.Count > 1:
                var victim = living[random.Next(living.Count)];
                // The killer is the first living tank other than the victim, which the count above
                // guarantees to exist.
                victim.InflictDamage(victim.Energy, living.First(tank => tank != victim), null);
                break;
        }
        // Zero lets the call stand in the sum of steps without changing it.
        return 0;
    }
}
