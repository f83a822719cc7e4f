using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Events;

/// <summary>Dates, discounts and prizes of timed activities.</summary>
public sealed class ActivityTests
{
    /// <summary>The start and end dates are exclusive. With an invalid date, an activity never runs and has no time left.</summary>
    [Theory]
    [InlineData("2026-01-01 12:00:00", "2026-01-02", false)]
    [InlineData("2026-01-01 11:59:59", "2026-01-02", true)]
    [InlineData("2026-01-01", "2026-01-01 12:00:00", false)]
    [InlineData("2026-01-01", "soon", false)]
    [InlineData(null, "2026-01-02", false)]
    public void AnActivityRunsBetweenItsDates(string? start, string? end, bool runs)
    {
        using var run = new SignedIn();
        Assert.Equal(12, run.Now.Hour);
        App.ActivityData.christmasActivity = new() { startDate = start, endDate = end };
        Assert.Equal(runs, App.ActivityData.IsChristmasActivity);
        if (end == "soon")
            Assert.Equal(run.Now, App.ActivityData.ChristmasActivityEndTime);
    }

    [Fact]
    public void ASaleLowersThePricesOfDrawAndTower()
    {
        using var run = new SignedIn();
        var activity = App.ActivityData;
        activity.luckDraw = new() { config = new() { onceHardCurrency = 99, tenTimesHardCurrency = 100 } };
        (activity.fortuneTowerConfig, activity.fortuneTowerRewards) = (new() { entryFee = 15, deathCost = [5, 10] }, new());
        Assert.Equal((99, 100, 15, 10), Prices());
        activity.luckdrawSaleActivity = new() { startDate = "2026-01-01", endDate = "2026-01-02", discount = 0.7f };
        activity.fortuneTowerSaleActivity = new() { startDate = "2026-01-01", endDate = "2026-01-02", discount = 0.5f };
        Assert.Equal((70, 70, 8, 5), Prices());
        run.Pass(TimeSpan.FromDays(1));
        Assert.Equal((99, 100, 15, 10), Prices());

        (int, int, int, int) Prices() =>
            (activity.LuckDrawOnceHardCurrency, activity.LuckDrawTenHardCurrency, activity.FortuneTowerEntryFee,
                activity.FortuneTowerDeathCost(1));
    }

    /// <summary>The prizes of the newest version that isn't newer than the game's; their sets alternate by week.</summary>
    [Theory]
    [InlineData(new[] { "0.0.1", "99.0.0" }, 4, 10)]
    [InlineData(new[] { "0.0.1", "0.0.2", "99.0.0" }, 5, 21)]
    [InlineData(new[] { "99.0.0" }, 5, 1)]
    [InlineData(null, 5, 1)]
    public void TheDrawsPrizesFollowVersionAndWeek(string[]? versions, int week, int expected)
    {
        using var run = new SignedIn();
        run.Profile.ResourcesActivityWeek = week;
        App.ActivityData.luckDraw = new()
        {
            newRewards = Sets(0),
            rewardsByVersion = versions?.Select(
                (version, at) => new Metagame.LuckDrawRewardsByVersionData { version = version, rewards = Sets(10 * (at + 1)) }).ToList(),
        };
        Assert.Equal(expected, App.ActivityData.CurrentluckDrawRewards![0].hardCurrency);

        static List<Metagame.AnnexList> Sets(int first) =>
            [new() { contents = [new() { hardCurrency = first }] }, new() { contents = [new() { hardCurrency = first + 1 }] }];
    }
}
