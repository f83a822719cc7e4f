using Duskroll.Battle.View.Tanks;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.Events.Windows.Unused;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Services.Windows;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Events;

/// <summary>The calendars with daily gifts, against the real account server.</summary>
public sealed class CalendarWindowTests : WindowTest
{
    /// <summary>Today's gift opens by itself and is credited once, in the client and on the server. A missed day costs gold, unless the
    /// player has the extra card.</summary>
    [Fact]
    public void GiftsAreTakenAndMissedDaysBoughtBack()
    {
        Change(static player => (player.User.hardCurrency, player.Account.CheckIn) = (1000, null));
        Fetch();
        Host.Put<Store.IClerk>(new StoreClerk());
        Ask();
        Pass(2);
        var window = Open();
        Press("Collect");
        FramesUntil(() => Profile.CheckIn!.collectedList!.Count == 1);
        FramesUntil(IsTaken);
        Same();
        Press(window.Object.GetAllBelow<PriceButton>()
            .First(static button => button.ActiveInScene && button.Missing == 0 && button.Verb == ""));
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(static button => button.Style == Look.Premium));
        FramesUntil(() => Profile.CheckIn!.collectedList!.Count == 2);
        FramesUntil(IsTaken);
        // The third day's gift was ten gold.
        Assert.Equal(1010 - 3, Kept().hardCurrency);
        Same();

        var card = window.Object.GetAllBelow<PriceButton>().Last(static button => button.ActiveInScene);
        AssertCosts120Gold(card);
        Press(card);
        card = Manager.Take<BuyExtraSevenDayCheckinWindow>().Object.GetAllBelow<PriceButton>().Single();
        AssertCosts120Gold(card);
        Press(card);
        FramesUntil(() => Manager.IsOnTop(window) && Profile.CheckIn!.hasExtraRewards);
        Frames(30, 0.02);
        Press("Free");
        FramesUntil(() => Profile.CheckIn!.collectedList!.Count == 3);
        FramesUntil(IsTaken);
        Frames(30, 0.02);
        Press("Collect");
        FramesUntil(() => Profile.CheckIn!.extraCollectedList!.Count == 1);
        FramesUntil(IsTaken);
        Assert.Equal(1010 - 3 - 120, Kept().hardCurrency);
        Same();

        // True when the gift has been credited and its window has closed.
        bool IsTaken() => SevenDayCheckIn.CheckInReward == null && Manager.IsOnTop(window);

        static void AssertCosts120Gold(PriceButton button) =>
            Assert.True(button.GetBelow<PriceTag>() is { ActiveInScene: true, Currency: Store.Currency.Hard, Price: 120 });
    }

    /// <summary>The weekend may end while its announcement waits behind other windows.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void OnlyARunningWeekendIsAnnounced(int daysLater, bool isAnnounced)
    {
        App.ActivityData.resourcesActivity = new() { activeIsoWeekDays = [Activity.TodayOfWeek] };
        new ActivityController().OnGarageHomeShown();
        Time.Offset += TimeSpan.FromDays(daysLater);
        Frames(200, 0.02);
        Assert.Equal(isAnnounced, Manager.IsOnTop(Manager.Take<WeekendActivityPopUp>()));
    }

    [Fact]
    public void AnnouncementsTellWhenTheirEventHasEnded()
    {
        App.ActivityData.resourcesActivity = new() { activeIsoWeekDays = [Activity.TodayOfWeek] };
        App.ActivityData.battlefieldVfxActivity = new()
        {
            startDate = $"{App.ServerTime.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
            endDate = $"{App.ServerTime.Date.AddDays(1):yyyy-MM-dd HH:mm:ss}",
        };
        foreach (var window in (Window[])[Open<WeekendActivityPopUp>(), Open<FestivalActivityPopUp>()])
        {
            Assert.Contains(" left", Read(window));
            Assert.DoesNotContain("over", Read(window));
        }
        Time.Offset += App.ServerTime.Date.AddDays(1) - App.ServerTime;
        Frames(2);
        foreach (var window in (Window[])[Manager.Take<WeekendActivityPopUp>(), Manager.Take<FestivalActivityPopUp>()])
        {
            Assert.Contains("This event is over", Read(window));
            Assert.DoesNotContain(" left", Read(window));
        }

        static string Read(Window window) =>
            string.Join('\n', window.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text));
    }

    /// <summary>Another window in the queue doesn't delay the daily gift.</summary>
    [Fact]
    public void TheGiftOfChristmasComesUpWhateverElseWaits()
    {
        Profile.Christmas = new()
        {
            enabled = true, startDate = App.ServerTime.AddHours(-1), rewards = [new() { softCurrency = 120 }, new() { hardCurrency = 3 }],
            bigRewards = [], collectedRewards = ["0"],
            reward = new() { softCurrency = 120 },
        };
        Manager.EnqueueWindow(Manager.Take<RatingPopUpScreen>(), WindowPriority.Low);
        Manager.EnqueueWindow(Manager.Take<MineCleanWindow>(), WindowPriority.Medium1);
        new XmasEventManager().OnGarageHomeShown();
        FramesUntil(() => Manager.IsOnTop(Manager.Take<XmasEventWindow>()));
        Frames(3);
        Assert.Contains(Manager.Take<XmasEventWindow>().Object.GetAllBelow<Label>(), static label => label.Text == "Tomorrow: 3 Gold");
    }

    [Fact]
    public void NeitherGunNorStarLiesBehindThePanelsOfChristmas()
    {
        Profile.Christmas = new() { enabled = true, startDate = App.ServerTime, rewards = [new()], bigRewards = [], collectedRewards = [] };
        InstalledContent.Open(Host);
        TankVisuals.Register(Data.Tanks, Host.Get<Templates>());
        Host.Scenes.Current.Add(new Hangar());
        var days = Open<XmasEventWindow>().Object.GetAllBelow<Label>().First(static label => label.Text == "Day 1").Placement.GetBounds();
        var bar = Manager.Take<XmasEventWindow>().Object.GetAllBelow<TopStrip>().Single().Placement.GetBounds();
        foreach (var tank in Data.Tanks)
        {
            Profile.EquippedTank = tank.CreateItem();
            Profile.Touch();
            Frames(60, 0.05);
            var (shown, camera) = (Assert.Single(Parade.Current!.Tanks), Parade.Current.Object.GetAllBelow<Camera>()
                .First(static camera => camera.Enabled));
            Assert.Equal(tank.Name, shown.Design.Name);
            Assert.InRange(camera.WorldToViewport(shown.Muzzle.Position).X, 0, days.X / 1280);
            Assert.InRange(camera.WorldToViewport(shown.Object.GetAllBelow<FairyLights>().Single().Star).Y, 0, bar.Y / 720);
        }
    }

    [Fact]
    public void ARewardOfTheCalendarNeedsNoCrate()
    {
        Profile.Christmas = new()
        {
            enabled = true, startDate = App.ServerTime, rewards = [new()], collectedRewards = [],
            bigRewards = [new() { nCheckins = 4, hardCurrency = 25 }, new() { nCheckins = 8, goldCrate = 1 }],
        };
        var texts = Open<XmasEventWindow>().Object.GetAllBelow<Label>().Where(static label => label.ActiveInScene).ToList();
        Assert.Single(texts, static label => label.Text == "x25");
    }

    /// <summary>The gift is credited before the calendar opens, so the player can spend it.</summary>
    [Fact]
    public void TheGiftOfChristmasIsHisBeforeHeSeesIt()
    {
        Time.Offset += new DateTime(2026, 12, 21, 9, 0, 0, DateTimeKind.Utc) - App.ServerTime;
        App.ActivityData.christmasActivity = new() { startDate = "2026-12-20", endDate = "2027-01-03" };
        Fetch();
        var gold = Profile.HardCurrency;
        Host.Scenes.Current.Add(new XmasEventManager());
        FramesUntil(() => Profile.Christmas?.reward != null);
        Assert.Equal(gold + 3, Profile.HardCurrency);
        Same();
        XmasEventWindow.Open();
        FramesUntil(() => Profile.Christmas!.reward == null);
        Same();
    }

    /// <summary>At midnight, the next gift appears in the calendar that is already open.</summary>
    [Fact]
    public void TheNextDaysGiftComesIntoTheOpenCalendar()
    {
        Time.Offset += new DateTime(2026, 12, 20, 23, 0, 0, DateTimeKind.Utc) - App.ServerTime;
        App.ActivityData.christmasActivity = new() { startDate = "2026-12-20", endDate = "2027-01-03" };
        Fetch();
        Host.Scenes.Current.Add(new XmasEventManager());
        var window = Manager.Take<XmasEventWindow>();
        FramesUntil(() => Manager.IsOnTop(window) && XmasEventWindow.XmasReward == null);
        Time.Offset += TimeSpan.FromHours(2);
        FramesUntil(() => XmasEventWindow.XmasReward != null);
        FramesUntil(() => XmasEventWindow.XmasReward == null);
        Assert.True(Manager.IsOnTop(window));
        Same();
    }

    /// <summary>At midnight the client's clock may be ahead of the server's.</summary>
    [Fact]
    public void ANewDayIsRequestedOnce()
    {
        Change(static player => player.Account.CheckIn = null);
        Ask();
        Time.Offset += Profile.CheckIn!.startDate.AddDays(1) - App.ServerTime - TimeSpan.FromSeconds(0.5);
        App.ServerTimeOffset += TimeSpan.FromSeconds(1);
        Host.Scenes.Current.Add(new CheckInRewardsManager());
        var answers = new HashSet<NewCheckInEvent>(ReferenceEqualityComparer.Instance);
        for (var i = 0; i < 300; i++)
        {
            Frames(1, 0.01);
            answers.Add(Profile.CheckIn!);
        }
        Assert.Equal(1, Profile.CheckIn!.currentNumber);
        // The new scene's and the new day's; the first frame may still have the former one.
        Assert.InRange(answers.Count, 2, 3);
    }

    /// <summary>The connection is lost during the request for the calendars, and restored before the retry.</summary>
    [Fact]
    public void ANewLineBringsTheCalendarsThatTheLastOneOwed()
    {
        var id = Profile.Id;
        Time.Offset += new DateTime(2026, 12, 21, 9, 0, 0, DateTimeKind.Utc) - App.ServerTime;
        App.ActivityData.christmasActivity = new() { startDate = "2026-12-20", endDate = "2027-01-03" };
        Client.Disconnect();
        Host.Scenes.Current.Add(new CheckInRewardsManager());
        Host.Scenes.Current.Add(new XmasEventManager());
        Frames(5);
        SignIn(id);
        App.NotifyServerSyncDone();
        FramesUntil(() => Profile is { CheckIn: not null, Christmas: not null });
    }

    /// <summary>The profile is fetched while the gift is on the screen, and includes it already.</summary>
    [Fact]
    public void AGiftThatTheProfileHoldsIsOnlyShown()
    {
        Change(static player => player.Account.CheckIn = null);
        Ask();
        var window = Open();
        var popup = Manager.Take<CheckInNormalRewardsPopup>();
        Press("Collect");
        FramesUntil(() => Manager.IsOnTop(popup));
        Fetch();
        FramesUntil(() => Manager.IsOnTop(window));
        Same();
    }

    /// <summary>Off by default, this calendar is enabled by the configuration. The server's answer includes the day's gift.</summary>
    [Fact]
    public void TheLongerCalendarPaysOnce()
    {
        Assert.False(CheckInRewardsManager.IsValid);
        Host.Get<CheckInRewardsManager.Config>().enabled = true;
        var window = Manager.Take<CheckInRewardsWindow>();
        window.Setup(new()
        {
            enabled = true, startDate = App.ServerTime.AddDays(-2.5), endDate = App.ServerTime.AddDays(25.5), rewardsCollected = 3,
            reward = new() { softCurrency = 240 },
            rewards = [.. Enumerable.Repeat(new CheckInReward { softCurrency = 240 }, 28)],
        });
        Assert.True(CheckInRewardsManager.IsValid);
        var silver = Profile.SoftCurrency;
        Open(window);
        var popup = Manager.Take<CheckInNormalRewardsPopup>();
        FramesUntil(() => Manager.IsOnTop(popup));
        Frames(30, 0.02);
        var collect = popup.Object.GetAllBelow<Button>()[0];
        Press(collect);
        PressInHaste(collect);
        FramesUntil(() => Manager.IsOnTop(window));
        Assert.Equal(silver + 240, Profile.SoftCurrency);
        Assert.Null(window.CheckInReward);
    }

    /// <summary>On the last day the whole second row can be collected at once, and with it the reward for a full week.</summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(6, true)]
    public void TheExtraCardTellsAllThatItBringsAtOnce(int day, bool hasFullWeek)
    {
        App.InjectMetagame(Server.Configuration.Values);
        Change(static player => player.Account.CheckIn = null);
        Ask();
        Pass(day);
        var crate = App.Chests.Get(SevenDayCheckIn.FullWeekOf(isExtra: true).chests[0])!;
        var window = Open<BuyExtraSevenDayCheckinWindow>();
        Assert.Equal(hasFullWeek, window.GetAllBelow<RewardTile>().Exists(
            tile => tile is { ActiveInScene: true, State: RewardTile.Stage.Promised } && tile.Picture == crate.Thumbnail));
    }

    [Fact]
    public void ARefusedOrLostClaimChangesNothing()
    {
        Ask();
        var window = Open();
        var silver = Profile.SoftCurrency;
        Client.Disconnect();
        PressInHaste(
            window.Object.GetAllBelow<WaitButton>().First(static button => button.ActiveInScene && button.Label?.Text == "Collect"));
        Frames(20);
        Assert.Equal(
            (silver, true), (Profile.SoftCurrency, window.Object.GetAllBelow<WaitButton>().All(static button => !button.IsWaiting)));
    }

    private void Same()
    {
        Settle();
        Frames(30, 0.02);
        var kept = Kept();
        Assert.Equal(
            (kept.softCurrency, kept.hardCurrency, kept.tokenCollection!.Values.Sum()),
            (Profile.SoftCurrency, Profile.HardCurrency, Profile.Inventory.OfType<TokenData.Item>().Sum(Profile.Inventory.GetAmount)));
    }

    private SevenDayCheckIn Open()
    {
        SevenDayCheckIn.Open();
        Frames(30, 0.02);
        return Manager.Take<SevenDayCheckIn>();
    }

    private void Pass(int days)
    {
        Time.Offset += TimeSpan.FromDays(days);
        Ask();
    }

    private void Ask() => Profile.CheckIn = Result(Client.GetNewCheckInRewards(App.GetMinutesTimeZone(), -1, false, false));
}
