/*
 * Checks how Conquest awards points for the area and how its score changes the bots. The first
 * test places tanks by hand in an offline match and counts steps, 30 to a second; the second sets
 * the team score on a room's server and reads the bots' difficulty.
 */
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Tests.Battle;

namespace Duskroll.Tests.Rooms;

public sealed class ConquestTests
{
    [Fact]
    public void TheTeamWithMoreTanksInTheAreaScoresEachSecond()
    {
        using var match = new OfflineMatch(play: "Conquest at Harvest Ridge", isPlain: false);
        match.StopBots();
        var area = match.Host.Scenes.Find<ConquestController>()!;
        var (mate, absent) = (FindBots(GameTeam.A)[0], FindBots(GameTeam.A)[1]);
        var (enemy, intruder) = (FindBots(GameTeam.B)[0], FindBots(GameTeam.B)[1]);
        // Clears the area first, so that from here on the test decides who stands in it.
        foreach (var tank in match.Manager.SpawnedOnClient)
        {
            tank.MoveDirection(Vector2.Zero);
            Leave(tank);
        }
        match.Step(40);
        Enter(match.Player);
        Enter(enemy);
        match.Step(40);
        // One against one is a tie, and 40 steps, more than a second, bring no point.
        Assert.Equal((0, 0), Scores());

        // An equal number, even for a single step, restarts the second.
        Enter(mate);
        match.Step(25);
        Enter(intruder);
        match.Step();
        Leave(intruder);
        match.Step(25);
        // Two against one held for 25 steps on each side of the tie. Without the restart, 50 steps
        // would have scored; ten more make 35 since the tie.
        Assert.Equal((0, 0), Scores());
        match.Step(10);
        Assert.Equal((1, 0), Scores());
        // The point also counts for the mate in the area, but not for the team mate outside.
        Assert.Equal((1, 0), (mate.UserProfile!.Stats.Score, absent.UserProfile!.Stats.Score));

        // A wreck holds nothing.
        match.Kill(enemy, mate);
        // The mate's wreck no longer counts, which leaves the player and the enemy one against
        // one, so the score stands still.
        match.Step(40);
        Assert.Equal((1, 0), Scores());

        // Offsets by user id keep the tanks from overlapping.
        void Enter(TankController tank) => tank.Object.Position = area.Object.Position + new Vector3((3 * tank.UserId) - 9, 0, 0);
        void Leave(TankController tank) => tank.Object.Position = area.Object.Position + new Vector3((6 * tank.UserId) - 20, 0, 40);
        List<TankController> FindBots(GameTeam team) => [.. match.Bots.Where(bot => bot.Team == team)];
        (int A, int B) Scores() => (match.Manager.TeamScores[GameTeam.A], match.Manager.TeamScores[GameTeam.B]);
    }

    /// <summary>Bots adjust their difficulty to the score, so that a match stays open for longer than a minute.</summary>
    [Fact]
    public void BotsThatAreFarAheadGetCarelessAndThoseBehindPullThemselvesTogether()
    {
        using var match = new RoomMatch("Conquest at Harvest Ridge", seats: 1, isPlain: false);
        match.Join(0);
        match.StepUntil(() => match.Match.Count == 8);
        var bots = match.Room.Host.Scenes.FindAll<AIControllerConquest>();
        match.Step(2);
        var usual = Levels();
        match.Match.TeamScores[GameTeam.A] = 30;
        match.Step(2);
        var changed = usual.Zip(Levels(), (before, after) => (before.Team, By: after.Level - before.Level)).ToList();
        // Zero change is allowed, as a bot may already be at its limit; the next check requires a
        // change in both teams.
        Assert.All(changed, bot => Assert.True(bot.Team == GameTeam.A ? bot.By <= 0 : bot.By >= 0));
        Assert.Equal(2, changed.Where(bot => bot.By != 0).Select(bot => bot.Team).Distinct().Count());
        match.Match.TeamScores[GameTeam.A] = 0;
        match.Step(2);
        // Equal scores restore the first levels exactly, so difficulty follows the current score
        // and doesn't add up.
        Assert.Equal(usual, Levels());

        List<(GameTeam Team, AIController.DifficultyLevel Level)> Levels() =>
            [.. bots.Select(bot => (bot.MyTankController.Team, bot.Difficulty))];
    }
}
