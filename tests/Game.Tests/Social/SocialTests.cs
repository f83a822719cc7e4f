/*
 * Checks the rules a player's profile applies to clans, medals, tournaments, bans, recharge
 * rewards, merit tracks and war scores. Each test starts its own SignedIn run, which supplies the
 * profile, the clock and the list of requests, and disposes of it at the end. Game data is changed
 * through App, so this has to happen after the run has been created. Time passes only where a test
 * advances the clock or shifts the server's offset.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Social;

public class SocialTests
{
    [Theory]
    [InlineData(6, false)]
    [InlineData(7, true)]
    public void AfterAChangeOfClanAWeekPasses(int days, bool contributes)
    {
        using var run = new SignedIn();
        var player = run.Profile;
        Assert.False(player.ContributingToClan);
        player.ClanId = UniqueId.Generate();
        player.PlayerClan = new() { Clan = new() };
        Assert.True(player.ContributingToClan);

        // This id differs from ClanId, so the player still counts for another clan. The date is
        // set to 23:00: with a clock at noon, seven dates back is only 6 days and 13 hours ago,
        // yet it is enough. Calendar days count, not full periods of 24 hours.
        player.ClanIdContributingTo = UniqueId.Generate();
        player.LastClanMissionContributionDate = run.Now.Date.AddDays(-days).AddHours(23);
        Assert.Equal(contributes, player.ContributingToClan);
    }

    [Fact]
    public void AHigherMedalCountsForALowerOne()
    {
        using var run = new SignedIn();
        var lower = App.Medals.First(medal => medal.ParentMedals.Count > 0);
        var higher = lower.ParentMedals[0];
        run.Profile.Medals = [];
        var changes = 0;
        run.Profile.MedalsChanged += () => changes++;

        // The order matters: the medal is added between the two checks, and && stops at the first
        // failure. Having no requirements (null) counts as fulfilled.
        Assert.True(
            run.Profile.HasMedalRequirements(null) && run.Profile.AddMedal(higher.UniqueId) && run.Profile.HasMedalRequirements([lower]));
        // A medal already owned and an unknown id are both refused. Neither may raise
        // MedalsChanged, so the count below stays at 1.
        Assert.False(run.Profile.AddMedal(higher.UniqueId) || run.Profile.AddMedal(UniqueId.Generate()));
        Assert.False(run.Profile.HasMedalRequirements([lower, App.Medals[0]]));
        Assert.Equal(1, changes);
    }

    [Fact]
    public void AsksForAWaitingClanEveryTenSeconds()
    {
        using var run = new SignedIn();
        run.Profile.PlayerClan = new PlayerClanData { PendingApplications = [new()] };
        // 45 steps of 0.25 make 11.25 seconds, which holds one full interval of ten. A request at
        // the very first call would be followed by another at 10.25 seconds and make two.
        for (var i = 0; i < 45; i++)
        {
            run.Time.Advance(0.25);
            Host.Current.Step();
            run.Profile.CheckIfApplicationAccepted();
        }
        Assert.Equal(["clan"], run.Requests);
    }

    [Fact]
    public void AnUpdatedTournamentGoesToTheEnd()
    {
        using var run = new SignedIn();
        var (a, b) = (new UserTournament { tournamentId = UniqueId.Generate() }, new UserTournament { tournamentId = UniqueId.Generate() });
        run.Profile.UpdateTournament(a);
        run.Profile.UpdateTournament(b);
        // A new object with the id of the first one replaces it and moves behind the second.
        var again = new UserTournament { tournamentId = a.tournamentId };
        run.Profile.UpdateTournament(again);
        Assert.Equal([b, again], run.Profile.Tournaments!.tournaments!);

        App.Tournaments[0].FreeWaitTime = TimeSpan.FromHours(2);
        // Played one hour ago with a wait of two hours leaves one hour. The tournament that has no
        // date of a free game is free at once.
        var played = new UserTournament { tournamentId = App.Tournaments[0].UniqueId, lastFreeTournamentPlayedDate = run.Now.AddHours(-1) };
        Assert.Equal((TimeSpan.FromHours(1), false, true), (played.TimeUntilNextFree, played.IsFree, a.IsFree));
    }

    [Fact]
    public void BansAndInvitationsFollowTheirOwnClocks()
    {
        using var run = new SignedIn();
        run.Profile.BannedUntil = run.Profile.ClaimInviteRewardsTime = run.Now.AddSeconds(1);
        Assert.Equal((true, false, false), (run.Profile.IsBanned, run.Profile.IsBannedFromChat, run.Profile.CanClaimInviteRewards));
        // The offset moves the server's time past both dates, but only the ban ends. The
        // invitation reward waits for the local clock, which moves on below.
        App.ServerTimeOffset = TimeSpan.FromHours(1);
        Assert.Equal((false, false), (run.Profile.IsBanned, run.Profile.CanClaimInviteRewards));
        run.Pass(TimeSpan.FromSeconds(2));
        Assert.True(run.Profile.CanClaimInviteRewards);
    }

    [Fact]
    public void RechargeTargetsAreReachedOnceTheyArePassed()
    {
        using var run = new SignedIn();
        Assert.True(run.Profile.CurrentAccRecharge.isFake);
        App.ActivityData.totalRechargeActivity = new()
        {
            startDate = "spring",
            pools = new()
            {
                ["2"] = new()
                {
                    contents = [new() { target = "100" }, new() { target = "300" }, new() { target = "600" }, new() { target = "none" }],
                },
            },
        };
        // A total of 300 reaches the target of 300 but doesn't pass it, so only 100 is listed. The
        // target that isn't a number is left out without an error.
        run.Profile.AccRecharge["spring"] = new() { totalRecharge = "300", poolId = "2" };
        run.Profile.UpdateAvaiableAccRewards();
        Assert.Equal(["100"], run.Profile.avaiableAccRewards);
        // There is no pool with this id, so the update has to empty the earlier list.
        run.Profile.AccRecharge["spring"].poolId = "7";
        run.Profile.UpdateAvaiableAccRewards();
        Assert.Empty(run.Profile.avaiableAccRewards);
    }

    [Fact]
    public void TheDatedMeritTrackHasItsTime()
    {
        using var run = new SignedIn();
        var (plain, second) = (new List<Metagame.MilitaryMeritContent>(), new List<Metagame.MilitaryMeritContent>());
        App.ActivityData.militaryMerit =
        [
            new()
            {
                category = 1,
                config = new() { startDate = "2026-01-01", endDate = "2026-01-03" },
                contents = plain,
                rewardsByVersion = [new() { version = "2", contents = second }],
            },
        ];
        var merit = new MilitaryMerit { category = 1, startDate = run.Now, endDate = run.Now.AddHours(1), version = "2" };
        run.Profile.AllMilitaryMeritData[1] = merit;
        Assert.Same(second, run.Profile.GetMilitaryMeritContentsByVersion(1));
        // Without a version, the contents of the track itself are used instead of those in
        // rewardsByVersion.
        merit.version = "";
        Assert.Same(plain, run.Profile.GetMilitaryMeritContentsByVersion(1));
        Assert.Null(run.Profile.GetMilitaryMeritContentsByVersion(0));
        // The clock now stands exactly at endDate, which no longer belongs to the track's time.
        run.Pass(TimeSpan.FromHours(1));
        Assert.Null(run.Profile.GetMilitaryMeritData(1));
    }

    [Fact]
    public void WonCommonBattlesAddToTheWarScore()
    {
        using var run = new SignedIn();
        App.ClanWarData.SyncBattleWinBonusPercentage = 5;
        // Each win adds 5 percent: 1010 with one win gives 1060.5, expected as 1060, and 1000 with
        // two wins gives 1100. The battle count is the sum of both sides' wins.
        var war = new UserProfile.ClanWar { clanScore = 1010, clanSyncBattleWins = 1, opponentScore = 1000, opponentSyncBattleWins = 2 };
        Assert.Equal((1060L, 1100L, 3L), (war.ClanModifiedScore, war.OpponentModifiedScore, war.ClanBattleCount));
    }
}
