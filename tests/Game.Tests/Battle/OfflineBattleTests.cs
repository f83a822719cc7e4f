namespace Duskroll.Tests.Battle;

public sealed class OfflineBattleTests
{
    [Fact]
    public void ABattleRunsFromItsStartToItsResult()
    {
        using var match = new OfflineMatch();
        match.StepUntil(() => match.Battle.Player != null);
        match.StepUntil(() => match.Battle.IsOver);
        foreach (var s in match.Battle.Result!.FinalScores) Console.WriteLine(s);
        Console.WriteLine((match.Battle.Result.TeamA, match.Battle.Result.TeamB, match.Host.Clock.Time));
    }
}
