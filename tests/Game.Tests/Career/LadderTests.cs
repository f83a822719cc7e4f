/*
 * Checks which step of a ladder a score or a number of VIP points reaches, and which steps lie
 * beside it. Ranks and leagues are built from small JSON records that Read loads through Records,
 * while VIP levels come from the content of a Host. The collections are indexed from the lowest
 * step up, whatever order the records were written in.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Tests.Career;

/// <summary>Levels, ranks, leagues and VIP levels.</summary>
public class LadderTests
{
    [Fact]
    public void TheHighestStepThatIsReachedCounts()
    {
        var ranks = new RankDataCollection(Read<RankData>("ranks", Rank("C", 500), Rank("A", 50), Rank("B1", 100), Rank("B2", 100)));
        // Sorted, the ranks are A, B1, B2, C. A score of 49 reaches none and gives null; 100
        // reaches both B1 and B2, and the later one counts.
        Assert.Equal([null, "A", "A", "B2", "C"], new[] { 49, 50, 99, 100, 9999 }.Select(score => ranks.GetByScore(score)?.Name));
        Assert.Equal((null, "B1"), (ranks.GetPrev(ranks[0])?.Name, ranks.GetNext(ranks[0])?.Name));
        Assert.Null(ranks.GetNext(ranks[3]));
        // A rank that isn't in the collection has no next one, just like the last.
        Assert.Null(ranks.GetNext(new RankData()));
        Assert.True(ranks[0] < ranks[1] && ranks[1] <= ranks[2] && ranks[3] > ranks[2]);
        // A configured value replaces the stored one even if it is 0, and the ranks aren't sorted again.
        ranks[3].ScoreNeeded = 0;
        // At 10 points A, B1 and B2 are out of reach, so the search must not stop at them before
        // it comes to C.
        Assert.Equal("C", ranks.GetByScore(10)?.Name);
        Assert.Collection(
            ranks[0].Rewards,
            gold => Assert.Equal(5, ((LocalProfile.ICurrencyChange)gold).HardCurrency),
            fuel => Assert.True(((LocalProfile.IEnergyChange)fuel).MaxOut));
    }

    [Fact]
    public void LeaguesAreFoundByWhatTheyPay()
    {
        var leagues = new LeagueDataCollection(
            Read<LeagueData>("leagues", ("Two", "\"level\": 2, \"rewardWin\": 200"), ("One", "\"level\": 1, \"rewardWin\": 100")));
        // 150 reaches the 100 of league One but not the 200 of league Two.
        Assert.Equal(1, leagues.GetByScore(150)!.Level);
        Assert.Same(leagues[1], leagues.GetNext(leagues[0]));
    }

    /// <summary>In the game's own content, the reward for VIP 3 holds a discount coupon, and that for VIP 4 a coupon for gold.</summary>
    [Fact]
    public void VipLevelsTellWhatTheirCouponIsWorth()
    {
        using var host = new Host();
        using var scope = host.Enter();
        // The coupon's text depends on the language, so that is set before any text is read.
        host.Get<Preferences>().Set(App.ChosenLanguageKey, "en");
        var levels = host.Get<GameData>().VipLevels;
        Assert.Equal(["VIP 1", "VIP 2", "VIP 3"], new[] { 0, 100, 699 }.Select(points => levels.GetByVipPoints(points)!.Name));
        // Tuple elements are evaluated from left to right, so the out variable is set by the time
        // it is read.
        Assert.Equal(("a cheaper pack", VipLevelData.CouponReward.IapDiscount), (levels[2].GetCouponBenefit(out var discount), discount));
        Assert.Equal(("50", VipLevelData.CouponReward.HardCurrencyReward), (levels[3].GetCouponBenefit(out var gold), gold));
        Assert.Equal(("", VipLevelData.CouponReward.None), (levels[0].GetCouponBenefit(out var none), none));
    }

    private static (string Name, string Members) Rank(string name, int score) => (name, $"\"scoreNeeded\": {score}");

    private static IEnumerable<T> Read<T>(string file, params (string Name, string Members)[] steps)
        where T : class
    {
        var records = new Records();
        // Each record gets its own id from its position: the first one ends in 000000000001.
        var texts =
            steps.Select((step, i) => $"\"{step.Name}\": {{ \"uniqueId\": \"00000000-0000-0000-0000-{i + 1:d12}\", {step.Members} }}");
        records.Load([(file + ".json", $"{{ {string.Join(", ", texts)} }}")]);
        return records.All<T>();
    }
}
