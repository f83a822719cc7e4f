/*
 * Checks what the profile remembers about packs and the lucky draw, and when that starts over.
 * Purchases are reported with updatePacksStates, time is moved with Pass, and isPackAvailable then
 * tells whether a pack is on offer. run.Requests counts what is sent to the server on the way.
 */
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Shop;

public class PackCycleTests
{
    [Fact]
    public void ALimitedPackComesBackWithItsNextCycle()
    {
        using var run = new SignedIn();
        var pack = Limited(2, group: 0);
        Assert.True(run.Profile.isPackAvailable(pack, true));
        run.Profile.updatePacksStates(pack);
        Assert.True(run.Profile.isPackAvailable(pack, true));
        run.Profile.updatePacksStates(pack);
        // Exactly 24 hours still belong to the old cycle, with both purchases counted. One second
        // more opens the next: the count returns to 0, and a fourth request goes out.
        run.Pass(TimeSpan.FromHours(24));
        Assert.False(run.Profile.isPackAvailable(pack, true));
        Assert.Equal((2, 3), (run.Profile.GetPackCycleCount(pack), run.Requests.Count));
        run.Pass(TimeSpan.FromSeconds(1));
        Assert.True(run.Profile.isPackAvailable(pack, true));
        Assert.Equal((0, 4), (run.Profile.GetPackCycleCount(pack), run.Requests.Count));

        // A limit of 0 means no limit. A purchase is neither counted against the pack nor sent, so
        // there are still 4 requests.
        var endless = Limited(0, group: 0);
        run.Profile.updatePacksStates(endless);
        Assert.True(run.Profile.isPackAvailable(endless, true) && run.Requests.Count == 4);
    }

    [Fact]
    public void PacksOfAGroupShutOneAnotherOut()
    {
        using var run = new SignedIn();
        var (p, q) = (Limited(2, group: 5), Limited(2, group: 5));
        Assert.True(run.Profile.isPackAvailable(p, true));
        // Asking with true is not a mere question: it gives the group's place to the first pack
        // that asks, so the order of these lines matters. With false, the other pack of the group
        // is not held against q. After 25 hours the cycle is over, q asks first, and p is shut
        // out.
        Assert.False(run.Profile.isPackAvailable(q, true));
        Assert.True(run.Profile.isPackAvailable(q, false) && run.Profile.isPackAvailable(p, true));
        run.Pass(TimeSpan.FromHours(25));
        Assert.True(run.Profile.isPackAvailable(q, true));
        Assert.False(run.Profile.isPackAvailable(p, true));

        var (earlier, later) =
            (new UserProfile.AdState { cycleStartDate = run.Now.AddHours(-2) }, new UserProfile.AdState { cycleStartDate = run.Now });
        // Of two states in a group, the one whose cycle began later counts, although it comes
        // first here. The id that belongs to no pack is left out.
        run.Profile.PacksStates = new() { [q.UniqueId] = later, [p.UniqueId] = earlier, [UniqueId.Generate()] = later };
        Assert.Equal(q.UniqueId, Assert.Single(run.Profile.PackGroupStates).Value.uniqueId);
    }

    [Fact]
    public void ADailyPackCanBeBoughtOnceEvenBeforeTheLogsCame()
    {
        using var run = new SignedIn();
        var pack = SignedIn.Pack("""{ "_category": "DailyHardCurrency" }""").CreatePackItem();
        Assert.True(run.Profile.isPackAvailable(pack, true));
        run.Profile.updatePacksStates(pack);
        Assert.False(run.Profile.isPackAvailable(pack, true));
        Assert.Empty(run.Requests);
        // Until the logs arrive, the purchase is remembered locally, without a request. Once they
        // do, their empty state counts instead, and the pack is on offer again.
        run.Profile.ActivityLogs = new ActivityLogs { dailyHardPackState = new() };
        Assert.True(run.Profile.isPackAvailable(pack, true));
    }

    [Fact]
    public void SendsStatesByPack()
    {
        using var run = new SignedIn();
        var (a, b) = (UniqueId.Generate(), UniqueId.Generate());
        run.Profile.SetCacheStateLog(a, new UserProfile.AdState());
        run.Profile.SetCacheStateLog(b, new UserProfile.AdState { cycleStartDate = run.Now, cycleCount = 2 });
        Assert.Equal(
            $$$"""{"{{{a}}}":{"cycleStartDate":null,"cycleCount":0},"{{{b}}}":{"cycleStartDate":"2026-01-01T12:00:00Z","cycleCount":2}}""",
            run.Profile.PacksStatesJson.ToJsonString());
        Assert.Equal(2, run.Profile.GetCacheStateLog(b)!.cycleCount);
    }

    /// <summary>
    /// The clock starts on Thursday, January 1, 2026, at noon, so day 7 is a Wednesday and the week
    /// ends on Sunday the 11th. Days 4 and 11 are Sundays themselves, and there the reset is the
    /// Sunday after: the 11th and the 18th.
    /// </summary>
    [Theory]
    [InlineData(7, "2026-01-11T23:59:59Z")]
    [InlineData(4, "2026-01-11T23:59:59Z")]
    [InlineData(11, "2026-01-18T23:59:59Z")]
    public void TheLuckyDrawStartsAnewEveryWeekAndIsFreeEveryDay(int day, string reset)
    {
        using var run = new SignedIn();
        run.Pass(TimeSpan.FromDays(day - 1));
        run.Profile.luckDrawStates = new() { count = 3 };
        var states = run.Profile.luckDrawStates;
        Assert.Equal((3, true, DateTime.Parse(reset).ToUniversalTime()), (states.count, states.free, states.resetTime));
        Assert.Equal(run.Now.Date.AddDays(1).AddSeconds(-1), states.freeResetTime);
        states.free = false;
        Assert.False(run.Profile.luckDrawStates.free);
        // From noon, 12 hours lead to midnight, just past the last second of the free draw's day.
        run.Pass(TimeSpan.FromHours(12));
        Assert.True(run.Profile.luckDrawStates.free);
        // A reset is never much more than seven days away, so eight days pass it from any of the
        // starting days.
        run.Pass(TimeSpan.FromDays(8));
        Assert.Equal(0, run.Profile.luckDrawStates.count);
    }

    private static PackItemData.Item Limited(int limit, int group)
    {
        var pack = SignedIn.Pack($$"""{ "_groupId": {{group}}, "_cycleLimit": {{limit}} }""");
        pack.CycleDuration = TimeSpan.FromHours(24);
        return pack.CreatePackItem();
    }
}
