/*
 * Checks which notifications the app's manager would plan for a given state of the player, and for
 * when. Each test changes the profile or a mission or savings manager and then reads Planned,
 * which runs the scheduler anew, so no refresh is needed in between. Times in the profile are
 * written with the run's clock, while expected times are counted from App.TrustedTime. Most tests
 * pick their notifications by the beginning of the id, because other kinds are planned at the same
 * time.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Services.Modules;
using Duskroll.Services.Reminders;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Services;

/// <summary>Notifications that the device shows while the game is closed. The test's clock starts on a Thursday at noon.</summary>
public sealed class ReminderTests : IDisposable
{
    private readonly SignedIn _run = new();

    private LocalProfile Profile => _run.Profile;

    private static DateTime Now => App.TrustedTime;

    /// <summary>
    /// Computed at each read, so two reads around a change of the profile give different lists.
    /// </summary>
    private static List<Notifications.GameNotification> Planned => App.NotificationManager.Scheduler();

    public void Dispose() => _run.Dispose();

    [Fact]
    public void TheServersTimesAreToldByThePlayersClock()
    {
        // The offset of two hours and the zone of five make any mix-up of the clocks visible as a
        // wrong hour.
        App.ServerTimeOffset = TimeSpan.FromHours(2);
        _run.Time.Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(5), null, null);
        Profile.NextLeagueReset = _run.Now.AddHours(5);
        // One point is missing, so the energy is full at NextEnergyTime, in three minutes, and the
        // reminder comes six hours after that.
        Profile.Energy = Profile.MaxEnergy - 1;
        Profile.NextEnergyTime = _run.Now.AddMinutes(3);
        var tank = Profile.EquippedTank!;
        Profile.Orders.Add(new(
            new TankData.Item.BuyablePartUpgrade(tank, TankData.PartName.Turret, 2),
            _run.Now.AddMinutes(30), _run.Now.AddMinutes(30), _run.Now, null));
        // The reset is in five hours and the notice comes four hours before it, so in one hour,
        // and again a week later.
        Assert.Equal(Now.AddHours(1), Find("LeagueFourHoursForResetThisWeek")?.fireUTCDate);
        Assert.Equal(Now.AddHours(1).AddDays(7), Find("LeagueFourHoursForResetNextWeek")?.fireUTCDate);
        Assert.Equal(Now.AddMinutes(3).AddHours(6), Find("FullEnergySixHoursAfter")?.fireUTCDate);
        var upgrade = Find("PendingDeliveryUpgradeTwelveHoursAfterDone");
        Assert.Equal(Now.AddMinutes(30).AddHours(12), upgrade?.fireUTCDate);
        Assert.Contains(tank.Title, upgrade!.message);
        // The order is made with upgrade 2, and the message must contain 3.
        Assert.Contains("3", upgrade.message);

        Profile.NextLeagueReset = _run.Now.AddHours(3);
        // With three hours left, the moment four hours before the reset has passed, so nothing is
        // planned for this week.
        Assert.Null(Find("LeagueFourHoursForResetThisWeek"));
    }

    [Fact]
    public void WhoIsShutOutHearsOnlyWhenThatEnds()
    {
        Profile.BannedUntil = _run.Now.AddDays(2);
        // Assert.Single matters here: during a ban all other reminders are held back.
        Assert.Equal(("BanEnded", Now.AddDays(2)), (Assert.Single(Planned).analyticsId, Planned[0].fireUTCDate));
        Profile.BannedUntil = null;
        // Without an id there is no player to remind, so the list is empty.
        Profile.Id = UniqueId.Empty;
        Assert.Empty(Planned);
    }

    [Fact]
    public void TheWeekHasItsDays()
    {
        Host.Current.Put<IMissionsManager>(MissionsManager.Instance!);
        Profile.Stats = Profile.Stats with { Battles = 2 };
        // The id loses its first six letters, "League", and the day of the month and the hour are
        // added. The clock starts on the 1st, so Friday is the 2nd; the entries ending in 1 are a
        // week later, on the 9th for Friday. Reset notices share the prefix and are left out.
        Assert.Equal(
            ["Friday20h0 2 20", "Saturday16h0 3 16", "Monday20h0 5 20", "Friday20h1 9 20", "Saturday16h1 10 16", "Monday20h1 12 20"],
            Planned.Where(n => n.analyticsId.StartsWith("League") && !n.analyticsId.Contains("Reset"))
                .Select(n => $"{n.analyticsId[6..]} {n.fireUTCDate:%d HH}"));
        // Thursday's notification would have been in the morning.
        Assert.Equal(
            ["Sunday3", "Tuesday5", "Wednesday6"],
            Planned.Where(n => n.analyticsId.StartsWith("DailyMissions")).Select(n => n.analyticsId[13..]).Take(3));
    }

    /// <summary>A new coupon, without hours, is good for long enough.</summary>
    [Theory]
    [InlineData(2.0, "Coupon1h")]
    [InlineData(null, "Coupon1h Coupon3d")]
    [InlineData(0.5, "")]
    public void ACouponRemindsOfItselfInTime(double? hours, string told)
    {
        Profile.HcRewardCoupon = App.HcRewardCoupons[0].CreateItem();
        // Null takes the coupon's own lifetime, which is long enough for both reminders. With half
        // an hour left, the moment one hour before the end has already passed, so there is none.
        Profile.HcRewardCoupon.ExpireTime = _run.Now.AddHours(hours ?? Profile.HcRewardCoupon.Data.ExpirationHours);
        Assert.Equal(told, string.Join(' ', Planned.Where(n => n.analyticsId.StartsWith("Coupon")).Select(n => n.analyticsId[..8])));
    }

    /// <summary>
    /// The notices come one day and two hours before the savings expire. With 30 hours left that is
    /// in 6 and 28 hours; with 3 hours only the second remains, in one hour; with 1 hour neither
    /// does.
    /// </summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(3, "Piggy2h 1")]
    [InlineData(30, "Piggy1d 6, Piggy2h 28")]
    public void SavingsRemindOfThemselvesBeforeTheyAreLost(int hours, string told)
    {
        Host.Current.Put(PiggyBankManager.Instance!);
        PiggyBankManager.Instance!.Apply(new() { bankLoad = 100, expiringDate = _run.Now.AddHours(hours) });
        Assert.Equal(
            told,
            string.Join(
                ", ",
                Planned.Where(n => n.analyticsId.StartsWith("Piggy"))
                    .Select(n => $"{n.analyticsId[..7]} {(n.fireUTCDate - Now).TotalHours:0}")));
    }

    [Fact]
    public void ResearchIsToldWhenItIsDone()
    {
        var (tank, done) = (Profile.EquippedTank!, _run.Now.AddHours(2));
        var research = tank.GetBuyableTechTreeUpgrade(tank.TechTreeInfo.AllNodes[0]);
        Profile.Orders.Add(new(research, done, done, _run.Now, null));
        // The research is done in two hours, so the second notice, six hours after that, falls
        // eight hours from now.
        Assert.Equal(
            (Now.AddHours(2), Now.AddHours(8)),
            (Find("PendingDeliveryTechUpgradeAtDoneTime")?.fireUTCDate, Find("PendingDeliveryTechUpgradeSixHoursAfterDone")?.fireUTCDate));
        Assert.Contains(research.Node.Type!.Title, Find("PendingDeliveryTechUpgradeAtDoneTime")!.message);
    }

    [Fact]
    public void CratesAreRememberedByWhatTheyWaitFor()
    {
        Profile.ChestsTutorialDone = true;
        var chest = App.Chests[1];
        // Two empty slots bring a reminder in an hour.
        Profile.ChestSlots!.InitializeChestSlots([null, null]);
        Assert.Equal(Now.AddHours(1), Find("services-reminders.crate-slots-empty")?.fireUTCDate);
        // A crate without times hasn't begun to open, so it counts as forgotten after a minute.
        Profile.ChestSlots[0] = new(chest.UniqueId, null, null, null, default);
        Assert.Equal(Now.AddMinutes(1), Find("services-reminders.crate-forgotten")?.fireUTCDate);
        Profile.ChestSlots[0] = new(chest.UniqueId, _run.Now, _run.Now.AddHours(3), null, default);
        // The crate is ready in three hours and this notice follows four hours later, so seven in
        // all. The forgotten notice disappears, since the crate is now opening.
        Assert.Equal(Now.AddHours(7), Find($"services-reminders.crate-ready{chest.Name}4HoursLater")?.fireUTCDate);
        Assert.Null(Find("services-reminders.crate-forgotten"));
    }

    [Fact]
    public void WhoWantsNoWordOfMentionsIsAskedOnce()
    {
        Assert.False(App.NotificationManager.MentionOptOut);
        App.NotificationManager.MentionOptOut = true;
        // The push data carries the public id, not the private one.
        Assert.Equal(
            (Profile.PublicId.ToString(), "mention"),
            (Notifications.UserPushData!.userId, Assert.Single(Notifications.UserPushData.optOuts)));
        // The choice must outlast the manager that took it: what App.NotificationManager gives
        // after Destroy still knows it.
        App.NotificationManager.Destroy();
        Assert.True(App.NotificationManager.MentionOptOut);
    }

    /// <summary>Members contribute until Saturday, when the gold is paid.</summary>
    [Theory]
    [InlineData(0, "reward-ready 3, mission-last-day 2")]
    [InlineData(1, "reward-ready 3")]
    [InlineData(2, "mission-begun 5, reward-last-day 4")]
    [InlineData(3, "mission-begun 5, reward-last-day 4")]
    public void TheLegionsMissionHasItsDays(int days, string told)
    {
        // Time passes before the missions are applied, so that their lastUpdate carries the day
        // being tested.
        _run.Pass(TimeSpan.FromDays(days));
        Profile.ClanId = UniqueId.Generate();
        var missions = MissionsManager.Instance!;
        Host.Current.Put<IMissionsManager>(missions);
        missions.Apply(new()
        {
            dailyMissions = new() { missions = [], lastUpdate = _run.Now },
            clanMission = new() { mission = new() { missionId = App.ClanMissions[0].UniqueId }, lastUpdate = _run.Now },
        });
        const string Prefix = "services-reminders.legion-";
        Assert.Equal(
            told,
            string.Join(
                ", ",
                Planned.Where(n => n.analyticsId.StartsWith(Prefix)).Select(n => $"{n.analyticsId[Prefix.Length..]} {n.fireUTCDate.Day}")));
    }

    /// <summary>
    /// Gives null when nothing with this id is planned, which the tests also use to check that a
    /// reminder is absent.
    /// </summary>
    private static Notifications.GameNotification? Find(string id) => Planned.Find(n => n.analyticsId == id);
}
