/*
 * Checks how a mission's total becomes a level, how its date gives the week's deadlines, and which
 * transition ClanMissionHelper reports for each update. Tell builds the server's record,
 * CreateItem turns it into an item, and Show hands that item to the helper. The helper judges an
 * item against the one it got before, so the order of the Show calls is part of the test.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Tests.Players;
using static Duskroll.Career.ClanMissionHelper;

namespace Duskroll.Tests.Career;

/// <summary>A legion's mission: its levels, its week, and how a row shows progress.</summary>
public sealed class ClanMissionTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so no helper remembers the missions of another
    /// test.
    /// </summary>
    private readonly SignedIn _run = new();
    private readonly ClanMissionHelper _helper = new();

    private static ClanMissionData Mission => GameData.Current.ClanMissions[0];

    public void Dispose() => _run.Dispose();

    [Fact]
    public void TheLastLevelCantBeLeftButIsPaid()
    {
        var mission = Mission;
        (mission.MaxMissionLevel, mission.AProgressEquationCoefficient) = (5, 0);
        (mission.BProgressEquationCoefficient, mission.CProgressEquationCoefficient) = (100, 100);
        // A level begins at each multiple of 100 here: 499 is still level 4, 500 reaches the
        // maximum of 5, and 9000 stays there.
        Assert.Equal([0, 0, 1, 4, 5, 5], new[] { 0, 99, 100, 499, 500, 9000 }.Select(mission.GetLevel));
        var last = mission.CreateItem(Tell(9000));
        Assert.Equal(
            (0, 0, 0f, true, false), (last.GoalAttribute, last.CurrentAttribute, last.Progress, last.IsComplete(), last.ShowProgressBar()));
        // Levels outside the range are clamped: 8 pays like 5, and -2 like 0.
        Assert.Equal(
            (0, mission.GetReward(5), mission.GetReward(0)),
            (last.GetCurrentLevelRewardIncrement(), mission.GetReward(8), mission.GetReward(-2)));
    }

    /// <summary>Weeks begin on Monday.</summary>
    [Theory]
    [InlineData("2026-01-04", "2026-01-03", "2026-01-05")]
    [InlineData("2026-01-05", "2026-01-10", "2026-01-12")]
    [InlineData("2026-12-31", "2027-01-02", "2027-01-04")]
    public void TheWeekCountsFromItsMonday(string assigned, string claim, string next)
    {
        var item = Mission.CreateItem(Tell(1, DateTime.Parse(assigned)));
        // Adding the server time back turns a remaining span into a date, so the result doesn't
        // depend on today, even where the span is negative. Thursday 2026-12-31 belongs to the
        // week of 28 December, whose claims begin on Saturday, 2 January.
        Assert.Equal(DateTime.Parse(claim), (App.ServerTime + item.TimeLeftToContribute()).Date);
        Assert.Equal(DateTime.Parse(next), (App.ServerTime + item.TimeToNextMission()).Date);
    }

    [Fact]
    public void EachChangeIsShownAsWhatItIs()
    {
        // The first level takes 20 points, the second one 48.
        Assert.Equal((Transition.None, true, true), Show(Tell(0)));
        Assert.Equal((Transition.None, false, false), Show(Tell(0)));
        Assert.Equal((Transition.Progressed, false, true), Show(Tell(1)));
        // From 1 to 5 of 20 points the bar goes from 5% to 25%, which is news; the single point
        // before was only shown.
        Assert.Equal((Transition.Progressed10Percent, true, true), Show(Tell(5)));
        Assert.Equal((Transition.LeveledUp, true, true), Show(Tell(21)));
        Assert.Equal((0f, 1f), (_helper.NextUITransitionData!.lastLevel, _helper.NextUITransitionData.currentLevel));
        _helper.GrindOrClaimEnd = true;
        // The mission's id stays the same, so the date a week later is what makes it new. That is
        // reported first, and the flag set above takes effect with the next call, which clears it.
        Assert.Equal((Transition.NewMission, true, true), Show(Tell(0, App.ServerTime.AddDays(7))));
        Assert.Equal((Transition.ClaimPhaseBegin, false, false), Show(Tell(0, App.ServerTime.AddDays(7))));
        Assert.False(_helper.GrindOrClaimEnd);
    }

    private static ClanMissions Tell(int progress, DateTime? assigned = null) =>
        new() { mission = new() { missionId = Mission.UniqueId, progress = progress }, lastUpdate = assigned ?? App.ServerTime.Date };

    private (Transition, bool IsNews, bool IsToBeShown) Show(ClanMissions told)
    {
        var (isNews, isToBeShown) = (false, false);
        _helper.SetCurrentMission(Mission.CreateItem(told), ref isNews, ref isToBeShown, false);
        return (_helper.NextUITransitionData!.type, isNews, isToBeShown);
    }
}
