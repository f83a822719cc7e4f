/*
 * Runs whole offline battles, from the start through the fight to the result in the profile, by
 * stepping an OfflineMatch with its clock. Fight and StepUntil move the battle on, and the tests
 * look at the tanks, the result and the profile in between. Further tests cover repeatability by
 * seed, the other modes, what a newcomer sees, and the distance between entries without teams. The
 * last one builds its own host with an empty scene to see how a battle fails.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players;

namespace Duskroll.Tests.Battle;

public sealed class OfflineBattleTests
{
    [Fact]
    public void ABattleRunsFromItsStartToItsResult()
    {
        using var match = new OfflineMatch();
        var (user, manager) = (match.User, match.Manager);
        Assert.Equal((4, 4), (CountTeam(manager, GameTeam.A), CountTeam(manager, GameTeam.B)));
        Assert.Equal(("Ada", GameTeam.A, false), (match.Player.UserProfile!.Nickname, match.Player.Team, manager.StopRegisteringInputs));
        // The same object goes on counting during the battle, so it can be compared with the
        // profile at the end, when the manager's list of tanks is empty.
        var stats = match.Player.UserProfile.Stats;
        var start = match.Host.Clock.Time;
        while (!match.Battle.IsOver)
            match.Fight();
        // The battle lasts a minute by the host's clock; half a second either way leaves room for
        // the start and the last step.
        Assert.InRange(match.Host.Clock.Time - start, 59.5, 60.5);

        var result = match.Battle.Result!;
        Assert.Equal(8, result.FinalScores.Count);
        // Only the scores are compared, so players with equal scores may stand in any order.
        Assert.Equal(result.FinalScores.OrderByDescending(s => s.Score).Select(s => s.Score), result.FinalScores.Select(s => s.Score));
        Assert.True(stats is { Shots: > 5, Hits: > 0, DistanceDriven: > 20 });
        Assert.Empty(manager.SpawnedOnClient);

        // The result is added to the profile, and reported to the account server later.
        var won = result.TeamA > result.TeamB;
        Assert.Equal((1, won ? 1 : 0, stats.Kills, stats.Score), (user.Stats.Battles, user.Stats.Wins, user.Stats.Kills, user.Stats.Score));
        var pickups = stats.GetCollected(ItemType.SoftCurrencyItem) * user.League.RewardDropSoft;
        Assert.Equal((won ? user.League.RewardWin : user.League.RewardLose) + pickups, user.SoftCurrency);
        var told = App.UnsentOfflineMatch!;
        Assert.Equal(user.Id.ToString(), (string?)told["playerId"]);
        // Points from pickups are taken off again, since the report tells only those from the
        // fight, while the profile above gets the full score.
        var fightScore = stats.Score - (stats.GetCollected(ItemType.ScoreItem) * user.League.RewardDropScore);
        Assert.Equal((won, fightScore), ((bool)told["results"]!["win"]!, (int)told["results"]!["score"]!));

        // Another battle can follow in the same run.
        OfflineBattle.Start(match.Host, user, match.Play);
        // The new battle needs some steps until all eight tanks are back. Only then do the checks
        // below speak of it and not of the one before.
        match.StepUntil(() => manager.SpawnedOnClient.Count == 8);
        Assert.False(match.Battle.IsOver);
        Assert.Equal((0, 0), (manager.TeamScores[GameTeam.A], manager.TeamScores[GameTeam.B]));
        match.StepUntil(() => match.Battle.IsOver);
        Assert.Equal(2, user.Stats.Battles);
    }

    [Fact]
    public void TheSameSeedGivesTheSameBattle()
    {
        var battles = new[] { Play(5), Play(5), Play(6) };
        Assert.Equal(battles[0], battles[1]);
        // Another seed has to differ, or the equality above would also hold for battles that
        // ignore their seed.
        Assert.NotEqual(battles[0], battles[2]);

        static List<(Vector3 Place, int Energy)> Play(ulong seed)
        {
            using var match = new OfflineMatch(seed);
            var seen = new List<(Vector3 Place, int Energy)>();
            for (var i = 0; i < 900; i++)
            {
                match.Fight();
                // Ten samples are taken, at steps 0, 90 and so on up to 810. Positions are
                // compared exactly, so even a tiny drift between two runs fails the test.
                if (i % 90 == 0)
                    seen.AddRange(match.Manager.SpawnedOnClient.Select(tank => (tank.Object.Position, tank.Energy)));
            }
            return seen;
        }
    }

    [Theory]
    [InlineData("Free for All at Quarry Nine")]
    [InlineData("Last Tank Standing at Quarry Nine")]
    [InlineData("No Way Back at Quarry Nine")]
    public void OtherModesRunToo(string play)
    {
        using var match = new OfflineMatch(play: play);
        while (!match.Battle.IsOver)
            match.Fight();
        Assert.Equal(8, match.Battle.Result!.FinalScores.Count);
    }

    // Newcomers have learned to drive, not where to look for enemies.
    [Fact]
    public void WhoDrivesStraightOnInTheFirstBattleSeesAnEnemySoon()
    {
        foreach (var seed in new ulong[] { 1, 2, 3, 4, 5 })
        {
            using var match = new OfflineMatch(seed, isPlain: false);
            var (player, physics) = (match.Player, match.Host.Get<PhysicsWorld>());
            player.MoveDirection(Vector2.UnitY);
            // The player only drives ahead and never turns, so the enemy has to come into view by
            // itself within the limit of 15.
            match.StepUntil(() => match.Bots.Any(bot => bot.IsAlive && bot.Team != player.Team && IsInSight(bot)), 15);

            bool IsInSight(TankController enemy)
            {
                var way = enemy.Object.Position - player.Object.Position;
                // In sight means nearer than 60 m, within about 32° of where the turret points
                // (the cosine is above 0.85), and with no wall between, seen from 1.4 m above the
                // ground.
                return way.Length() < 60 && Vector3.Dot(Vector3.Normalize(way), player.TurretTransform.Forward) > 0.85f
                    && !physics.RayCast(player.Object.Position with { Y = 1.4f }, way, out _, way.Length(), Layers.Mask(Layers.Wall));
            }
        }
    }

    // The player is on a team even in modes without teams.
    [Theory]
    [InlineData("Harvest Ridge")]
    [InlineData("Old Harbour")]
    [InlineData("Quarry Nine")]
    [InlineData("Saltmarsh Crossing")]
    [InlineData("Station Twelve")]
    public void WithoutTeamsEverybodyEntersFarFromAllOthers(string map)
    {
        using var match = new OfflineMatch(play: $"Free for All at {map}", isPlain: false);
        match.StopBots();
        var tanks = match.Bots.Append(match.Player).ToList();
        Assert.Equal(8, tanks.Count);
        // Everybody stands still, so the distances measured are those between the places of entry.
        tanks.ForEach(tank => tank.MoveDirection(Vector2.Zero));
        Assert.All(tanks, AssertAlone);
        foreach (var tank in tanks)
        {
            // Each tank in turn is destroyed by another and enters again while the other seven
            // hold their places, so its new place has to keep clear of all of them.
            match.Kill(tanks.First(other => other != tank), tank);
            // Waits until the spawn points that were used last are free again.
            match.Step(160);
            tank.InstantRespawnTime();
            match.Step(2);
            Assert.True(tank.IsAlive);
            AssertAlone(tank);
        }

        void AssertAlone(TankController tank)
        {
            var nearest = tanks.Where(other => other != tank).Min(other => Vector3.Distance(other.Object.Position, tank.Object.Position));
            // The limit is the one that the map tests demand between two hidden spawn points
            // without teams.
            Assert.True(nearest > 28, $"{tank.UserProfile!.Nickname} enters {nearest} m from another");
        }
    }

    [Fact]
    public void ABattleWithoutAPlaceForThePlayerIsOverAtOnce()
    {
        var time = new ManualTime();
        using var host = new Host(time);
        var log = new KeptLog();
        host.Put<ServerLogger.LogHandler>(log);
        var play = GameData.Current.OfflineBattle;
        // The scene is registered with nothing in it, so there is no spawn point to be found.
        host.Scenes.Register(play.MapSceneData.MapScene!.Guid!, _ => { });
        var user = new LocalProfile(App.UserProfileData, default, default, default, default)
        {
            EquippedTank = GameData.Current.Tanks[0].CreateItem(),
        };
        var battle = OfflineBattle.Start(host, user, play);
        // The clock and the host have to advance together; 60 steps give the battle time to load
        // its scene and give up.
        for (var i = 0; i < 60; i++)
        {
            time.Advance(Clock.PhysicsDelta);
            host.Step();
        }
        // A battle that never began must not count in the profile.
        Assert.Equal((true, 0), (battle.IsOver, user.Stats.Battles));
        Assert.Contains("Could not find spawn point", Assert.Single(log.Lines));
    }

    private static int CountTeam(TankNetworkManager manager, GameTeam team) => manager.SpawnedOnClient.Count(tank => tank.Team == team);

    private sealed class KeptLog : ServerLogger.LogHandler
    {
        public List<string> Lines { get; } = [];

        /// <summary>
        /// Keeps messages of every level, so Assert.Single also rules out any other message beside
        /// the expected one.
        /// </summary>
        public override void Log(Log.Level level, string text, object? context) => Lines.Add(text);
    }
}
