/*
 * Checks a player profile's progress: rank and level rewards, mode locks, league changes, daily
 * counts, the last mode played and rotating modes. Each test opens its own SignedIn session, then
 * changes its profile, builds further profiles from a Newcomer record with CreateLocal, or wraps a
 * mode record. Profiles built within one session share the device's Preferences, so the order of
 * CreateLocal and UpdatePackRankInfo calls decides what counts as new.
 */
using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Career;

public class ProgressionTests
{
    [Fact]
    public void EveryPassedRankAndLevelRewardsOnce()
    {
        using var run = new SignedIn();
        var (player, ranks, levels) = (run.Profile, run.Data.Ranks, run.Data.PlayerLevels);
        var (rank, level) = (ranks.IndexOf(player.Rank), levels.IndexOf(player.PlayerLevel));
        // The rewards 1 + 2 + 100 + 200 make 303, so a skipped or repeated reward changes the
        // total.
        for (var i = 1; i <= 2; i++)
            (ranks[rank + i].HardCurrencyReward, levels[level + i].HardCurrencyReward) = (i, 100 * i);
        var events = new List<string>();
        player.RankChanged += () => events.Add("rank");
        player.PlayerLevelChanged += () => events.Add("level");
        player.BattleStatsChanged += () => events.Add("stats");
        player.HardCurrency = 0;

        // One assignment jumps two ranks and two levels, yet rank and level are each announced
        // once, before the stats.
        player.Stats = player.Stats with { Score = ranks[rank + 2].ScoreNeeded, Battles = levels[level + 2].BattlesNeeded };
        // An equal copy raises no event, which is why three assignments give two "stats" entries.
        player.Stats = player.Stats with { };
        // A lower score still changes the stats but takes no rank away, and the lower level
        // assigned next is ignored too.
        player.Stats = player.Stats with { Score = 0 };
        player.PlayerLevel = levels[0];
        // RankIndex counts from one while rank is a list position, so position rank + 2 reads as
        // rank + 3.
        Assert.Equal((303, rank + 3, 12), (player.HardCurrency, player.RankIndex, player.PlayerLevel.Level));
        Assert.Equal(["rank", "level", "stats", "stats"], events);
        Assert.Equal(["RankStayed(0)", "LevelStayed(0)"], run.Reports.Where(report => report.Contains("Stayed")));
    }

    [Fact]
    public void LocksFollowTheLevelTheVipTimeAndTheParty()
    {
        using var run = new SignedIn();
        var levels = run.Data.PlayerLevels;
        var modes = Duskroll.Data.GameData.Current.Modes;
        var (early, late) = (modes.First(mode => mode.UnlockedLevel?.Level == 4), modes.First(mode => mode.UnlockedLevel?.Level == 12));
        // The newcomer's level lies between the two modes. A null mode counts as unlocked, and
        // without a party nobody else's level can lock a mode.
        Assert.True(
            run.Profile.IsPlayerLevelUnlocked(early) && run.Profile.IsPlayerLevelUnlocked(null) && run.Profile.IsPartyLevelUnlocked(late));
        Assert.False(run.Profile.IsPlayerLevelUnlocked(late));
        run.Profile.VipEndingDate = run.Now.AddDays(1);
        Assert.True(run.Profile.IsPlayerLevelUnlocked(late));

        // The first member passes through the flag without having a level. The last has an unknown
        // level but carries the player's own publicId, and must not lock the early mode.
        run.Profile.CurrentParty = new()
        {
            members =
            [
                new() { isAllMapsUnlocked = true },
                new() { levelId = levels[3].UniqueId, name = "Cricket" },
                new() { levelId = UniqueId.Generate(), publicId = run.Profile.PublicId },
            ],
        };
        Assert.True(run.Profile.IsPartyLevelUnlocked(early) && run.Profile.IsMemberOfParty);
        Assert.Equal((false, "Cricket"), (run.Profile.IsPartyLevelUnlocked(late), run.Profile.FindLockedMember(late)?.name));
    }

    [Fact]
    public void TheDeviceRemembersLeaguesAcrossProfiles()
    {
        using var run = new SignedIn();
        Assert.False(run.Profile.LeagueChanged || run.Profile.NewLeagueStarted);
        var record = SignedIn.Newcomer();
        record.leagueId = run.Data.Leagues[1].UniqueId;
        record.subLeague = "copper:noon_2";

        // The tuple is built left to right: creating the first profile stores the new league on
        // the device, so the second finds nothing changed.
        var (next, same) = (record.CreateLocal(run.Data), record.CreateLocal(run.Data));
        Assert.Equal((true, true, 2), (next.LeagueChanged, next.NewLeagueStarted, next.CurrentLeagueWeek));
        Assert.False(same.LeagueChanged || same.NewLeagueStarted);
        // This key keeps the league that was left, not the current one, so it can't be what the
        // second profile was compared with.
        Assert.Equal(run.Data.Leagues[0].UniqueId.ToString(), Host.Current.Get<Preferences>().GetText("LastLeagueID"));
    }

    [Fact]
    public void CountsDaysAndBattlesOnTheDevice()
    {
        using var run = new SignedIn();
        Assert.Equal((0, 0), (run.Profile.TodayBattleTimes, run.Profile.LoseChainCount));
        run.Profile.TodayBattleTimes = 1;
        // Assigning adds to the day's count instead of replacing it: 0 + 1 + 1 = 2.
        run.Profile.TodayBattleTimes = 1;
        run.Profile.LoseChainCount = 3;
        Assert.Equal(2, run.Profile.TodayBattleTimes);
        // The key is built before the clock moves. The invariant culture keeps the slashes, which
        // other cultures may replace with their own separator.
        var firstDay = App.ServerTime.ToString("MM/dd/yyyy", CultureInfo.InvariantCulture) + "_battle";
        Assert.True(Host.Current.Get<Preferences>().Has(firstDay));
        // 2.9 days are 2 days, 21 hours and 36 minutes: from noon that ends at 09:36 three dates
        // later, the time expected in the saved text below.
        run.Pass(TimeSpan.FromDays(2.9));
        // A player who brings a rank to a new device isn't promoted there, neither now nor after the next battle.
        run.Profile.UpdatePackRankInfo();
        Assert.True(run.Profile.DaysSinceLastRankUp > 9999);
        Assert.Equal(0, run.Profile.TodayBattleTimes);
        run.Profile.TodayBattleTimes = 1;
        // By the first battle of a later day, the old day's key is gone from the device.
        Assert.Equal((1, false), (run.Profile.TodayBattleTimes, Host.Current.Get<Preferences>().Has(firstDay)));

        // The saved date doesn't depend on the device's culture, so the next profile reads the same day.
        run.Profile.Rank = run.Data.Ranks[run.Profile.RankIndex + 1];
        // The device already knows the earlier rank and this same profile has risen since, so the
        // call saves a promotion date.
        run.Profile.UpdatePackRankInfo();
        run.Pass(TimeSpan.FromDays(1));
        // The record is a fresh newcomer's, so the values expected below can only come from the
        // device.
        var next = SignedIn.Newcomer().CreateLocal(run.Data);
        Assert.Equal("01/04/2026 09:36:00", Host.Current.Get<Preferences>().GetText("lastRankUpDate"));
        Assert.Equal((1, 3, 8), (next.DaysSinceLastRankUp, next.LoseChainCount, next.LastRankIndex));
    }

    /// <summary>The promotion was celebrated on the other device.</summary>
    [Fact]
    public void WhoRoseOnAnotherDeviceIsNotPromotedHereOnceMore()
    {
        using var run = new SignedIn();
        // Stores the starting rank first, so that the higher one below meets a known rank and not
        // an empty device.
        run.Profile.UpdatePackRankInfo();
        var record = SignedIn.Newcomer();
        record.rankId = run.Data.Ranks[run.Profile.RankIndex + 1].UniqueId;
        var back = record.CreateLocal(run.Data);
        // RankIndex is one-based, so using it + 1 as a list position lands two ranks higher.
        Assert.Equal(run.Profile.RankIndex + 2, back.RankIndex);
        back.UpdatePackRankInfo();
        Assert.True(record.CreateLocal(run.Data).DaysSinceLastRankUp > 9999);
    }

    [Fact]
    public void FindsTheModeThatWasPlayedLast()
    {
        using var run = new SignedIn();
        var modes = App.PlayingModes.PlayingModes;
        Assert.Equal("Free for All", run.Profile.LastPlay!.ModeData!.Name);
        run.Profile.LastPlay = modes[2];
        Assert.Equal(modes[2], run.Profile.LastPlay);
        // Null clears the choice, and reading falls back to a default mode. The test picked
        // position 2 above because the default sits at 1.
        run.Profile.LastPlay = null;
        Assert.Equal(modes[1], run.Profile.LastPlay);
    }

    /// <summary>
    /// Playable needs an end date and a start far enough ahead: 3 days will do, half a day won't,
    /// and neither will a start already past. Priority and Enable stay the same in all four cases.
    /// </summary>
    [Theory]
    [InlineData(3, 10, true)]
    [InlineData(0.5, 10, false)]
    [InlineData(-1, 10, false)]
    [InlineData(3, null, false)]
    public void ModesThatComeAndGoArePlayedUntilADayBeforeTheirStart(double start, int? end, bool playable)
    {
        using var run = new SignedIn();
        var record = new UserProfile.PlayingMode { isRotative = true, startDate = run.Now.AddDays(start) };
        if (end is { } days)
            record.endDate = run.Now.AddDays(days);
        var mode = new CurrentPlayingModes.PlayingMode(record);
        Assert.Equal((playable, int.MaxValue, true), (mode.Playable, mode.Priority, mode.Enable));
    }
}
