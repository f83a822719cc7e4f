using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;

namespace Duskroll.Tests.Rooms;

public sealed class ConquestTests
{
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
        Assert.All(changed, bot => Assert.True(bot.Team == GameTeam.A ? bot.By <= 0 : bot.By >= 0));
        Assert.Equal(2, changed.Where(bot => bot.By != 0).Select(bot => bot.Team).Distinct().Count());
        match.Match.TeamScores[GameTeam.A] = 0;
        match.Step(2);
        Assert.Equal(usual, Levels());

        List<(GameTeam Team, AIController.DifficultyLevel Level)> Levels() =>
            [.. bots.Select(bot => (bot.MyTankController.Team, bot.Difficulty))];
    }
}
