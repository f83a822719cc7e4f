/*
 * Tests which event posters exist, what they say and where they lead, both in the poster window
 * and on the home screen's card. A test typically writes events straight into App.ActivityData or
 * Profile on the client, opens ActivityPopUp (often with the type of the poster to select), lets
 * some frames pass and then inspects banners and labels. Where the server's view of the player
 * matters, the player is changed first, then fetched, and the activity logs are requested again
 * before events are set. OpenBilling and RunAll prepare the two broadest conditions: a store that
 * takes payments, and nearly every event running at once.
 */
using System.Text;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Web;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Events;

/// <summary>Current events on the home screen's card and in the window with posters.</summary>
public sealed class EventsWindowTests : WindowTest
{
    /// <summary>
    /// Start and End span a range that contains the present day, so an event given both is running
    /// whenever the tests are run. Start also serves as the key of the recharge record in RunAll.
    /// </summary>
    private const string Start = "2020-01-01 00:00:00";
    private const string End = "2099-12-31 00:00:00";

    /// <summary>Activities run only once their logs are known.</summary>
    public EventsWindowTests()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Result(Client.GetActivityLogs());
    }

    /// <summary>Each poster's button leads somewhere. Some posters are only for players who have paid, others only for those who
    /// haven't.</summary>
    [Fact]
    public void EachPosterLeadsOn()
    {
        // Collects the concrete banner classes by reflection, so a newly added one is tested
        // without being listed here. The set holds what hasn't been found yet and shrinks as
        // posters turn up.
        var left = typeof(EventBanner).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(EventBanner)) && !type.IsAbstract)
            .ToHashSet();
        // The starter pack is for beginners only, and the test player isn't one.
        App.Packs.First(static pack => pack.Name == "Starter Pack").CustomConditions = new();
        foreach (var hasPaid in (bool[])[true, false])
        {
            // The payment flag is changed before OpenBilling because that fetches the player anew.
            // RunAll comes last, so that its edits are made on top of what was fetched.
            Change(player => player.User.paying = hasPaid);
            OpenBilling();
            RunAll();
            var window = Manager.Take<ActivityPopUp>();
            // Loops over a copy, as found types are removed from the set inside the loop. A type
            // found for the paying player isn't tried again in the second pass.
            foreach (var type in left.ToList())
            {
                ActivityPopUp.Open(type);
                Frames(40, 0.02);
                // Compares the exact type, since a search for the base class also returns derived
                // banners. A poster that isn't shown to this kind of player stays in the set for
                // the other pass or for the final check.
                if (window.Object.GetAllBelow<EventBanner>().Find(banner => banner.GetType() == type) is not { } banner)
                    continue;
                left.Remove(type);
                Assert.True(banner.IsChosen, type.Name);
                // A poster has to show content of its own: either it builds steps, or a label in
                // the window carries its words.
                Assert.True(
                    banner.MakeSteps() != null || window.Object.GetAllBelow<Label>().Exists(label => label.Text == banner.Words),
                    type.Name);
                // The button is found by what the player sees: it is active, has the main style
                // and bears this poster's verb. First throws if there is none.
                Press(window.Object.GetAllBelow<Button>()
                    .First(button => button.ActiveInScene && button.Style == Look.Main && button.Label?.Text == banner.Verb));
                Frames(20, 0.02);
                // Following the poster must put something else on top of the window.
                Assert.False(Manager.IsOnTop(window), $"{type.Name} leads nowhere");
            }
        }
        // These require a player from another country, or without a certain tank.
        Assert.Empty(left.Select(static type => type.Name)
            .Except(["MeetOthersBanner", "SetOfPacksBanner", "TankUpgradeBanner", "ChristmasPackBanner"]));
    }

    /// <summary>The orders are a card of the home screen without words of its own, and their poster opens what the card does
    /// there.</summary>
    [Fact]
    public void TheOrdersPosterLeadsToThem()
    {
        Result(Client.GetMilitaryMerit(Activity.MilitaryMeritCategory_0));
        ActivityPopUp.Open(typeof(OrdersCard));
        Frames(40, 0.02);
        Assert.True(Manager.Take<ActivityPopUp>().Object.GetBelow<OrdersCard>()!.IsChosen);
        Press("Go");
        Assert.True(Manager.IsOnTop(Manager.Take<MilitaryOrderWindow>()));
    }

    /// <summary>The countdown to the next event covers each kind that has a poster, except for those that the player won't see: this
    /// store sells no gold, and his tank is of a lower tier.</summary>
    [Fact]
    public void WhenNothingRunsTheNextEventIsToldOf()
    {
        // Events that count start in three days. Those starting in one day must be passed over: if
        // one of them were counted, the text would say 1d instead of 3d.
        var (sooner, soon, later) = (At(1), At(3), At(5));
        // Each entry is a configuration of its own, tried in turn. The fifth mixes four events
        // that start sooner but don't concern this player with a silver bonus in three days, and
        // only the latter may be announced.
        var events = new Metagame.TimedActivities[]
        {
            new() { tankDiscountActivity = new() { startDate = soon, endDate = later } },
            new() { upgradeSoftDiscountActivity = new() { startDate = soon, endDate = later } },
            new() { discountActivity = [new() { category = "Ammo", startDate = soon, endDate = later }] },
            new() { doubleActivity = new() { softStartDate = soon, softEndDate = later } },
            new()
            {
                doubleActivity = new() { hardStartDate = sooner, hardEndDate = later, softStartDate = soon, softEndDate = later },
                discountActivity = [new() { category = "HardCurrency", startDate = sooner, endDate = later }],
                totalRechargeActivity = new() { startDate = sooner, endDate = later },
                upgradeDiscountActivity = new() { startDate = sooner, endDate = later, tiers = [9] },
            },
            new() { christmasActivity = new() { startDate = soon, endDate = later } },
            new() { battlefieldVfxActivity = new() { startDate = soon, endDate = later } },
        };
        // Takes the new player's score event out of the profile, so that it can't count as
        // something that is running.
        Profile.NewPlayerScoreData = null;
        foreach (var next in events)
        {
            // Replaces the former event by one in the future.
            App.ActivityData.TakeOver(next);
            ActivityPopUp.Open();
            Frames(30, 0.02);
            Assert.Contains(Manager.Take<ActivityPopUp>().Object.GetAllBelow<Countdown>(), static label =>
                label.ActiveInScene && label.Text == "Quiet today. The next event starts in 3d");
        }

        // The five extra minutes keep the remaining time above three full days while frames pass.
        // Without them it would soon be 2 days and 23 hours, and the countdown would no longer say
        // 3d.
        static string At(int days) => $"{App.ServerTime.AddDays(days).AddMinutes(5):yyyy-MM-dd HH:mm:ss}";
    }

    /// <summary>If only the bonus on silver is running, the banner shows the end of that one.</summary>
    [Fact]
    public void ABannerEndsWithWhatRuns()
    {
        // Both bonuses are switched on, but the one on gold ended in February 2020. The banner
        // therefore has to go by the dates and not just by the flags: 2020 would be the wrong end,
        // 2099 is the right one.
        App.ActivityData.doubleActivity = new()
        {
            discount = 150, soft = true, softStartDate = Start, softEndDate = End, hard = true, hardStartDate = Start,
            hardEndDate = "2020-02-01 00:00:00",
        };
        ActivityPopUp.Open(typeof(DoubleMoneyBanner));
        Frames(5, 0.02);
        var banner = Manager.Take<ActivityPopUp>().Object.GetBelow<DoubleMoneyBanner>()!;
        Assert.True(banner.ActiveInScene);
        Assert.Equal(2099, banner.Time.Until!.Value.Year);
    }

    /// <summary>The store sells gold only where payments are possible.</summary>
    [Fact]
    public void MoreGoldIsAnnouncedWhereGoldIsSold()
    {
        App.ActivityData.doubleActivity = new() { discount = 150, hard = true, hardStartDate = Start, hardEndDate = End };
        // IsThere can be asked of a banner that isn't in any window. A new one is made for each
        // check.
        Assert.False(new DoubleMoneyBanner().IsThere);
        TrialBilling.Open(Host, () => Server);
        Fetch();
        Result(Client.GetActivityLogs());
        // Payments needn't be possible as soon as billing is opened, so frames run until the store
        // reports it.
        FramesUntil(static () => App.Store.CanMakePayments);
        Assert.True(new DoubleMoneyBanner().IsThere);
    }

    /// <summary>The paint shop opens with level 4.</summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(6, true)]
    public void ASaleOfPaintWaitsForThePaintShop(int battles, bool isThere)
    {
        // Battles and level are set together, so that the stored level fits the number of battles.
        // The cases lie on both sides of the threshold: 5 battles are too few for the paint shop,
        // 6 are enough.
        Change(
            player => (player.User.totalBattles, player.User.levelId) = (battles, Data.PlayerLevels.GetByBattles(battles)!.UniqueId));
        Fetch();
        Result(Client.GetActivityLogs());
        App.ActivityData.customItemDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
        Assert.Equal(isThere, new PaintSaleBanner().IsThere);
    }

    /// <summary>The veteran drives a tank of tier 7.</summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(7, true)]
    public void ANightShiftIsAnnouncedToThoseWhoDriveSuchATank(int tier, bool isThere)
    {
        // The sale names a single tier. With [6] the tank of tier 7 isn't covered and there is no
        // banner, with [7] there is.
        App.ActivityData.upgradeDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End, tiers = [tier] };
        Assert.Equal(isThere, new NightShiftBanner().IsThere);
    }

    /// <summary>A seasonal pack has a poster, with its dates in the player's time zone, which leads to the offer. The end date itself is no
    /// longer part of it.</summary>
    [Theory]
    [InlineData(typeof(ChristmasPackBanner), SeasonPacks.Christmas, "Palisade with parts of level 2", 0, "01.01-12.30")]
    [InlineData(typeof(ChristmasPackBanner), SeasonPacks.Christmas, "Palisade with parts of level 2", 9, "01.01-12.31")]
    [InlineData(typeof(TechnologyPackBanner), SeasonPacks.Technology, "Everything a clever workshop needs", -5, "12.31-12.30")]
    public void WhatAnEventSellsHasItsPoster(Type type, string pack, string words, int hoursAhead, string days)
    {
        // Shifts the dates across midnight. At +9 hours the end becomes 09:00 on December 31, so
        // that day still counts and the note ends with 12.31. At 0 the end is midnight, which
        // leaves 12.30 as the last day. At -5 the start moves back to 19:00 on December 31 and the
        // end to 19:00 on December 30, giving 12.31-12.30.
        Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(hoursAhead), "His", "His");
        // Both seasonal events share one object. The type given to the test decides which poster
        // is opened.
        App.ActivityData.christmasActivity = App.ActivityData.techPointsPackActivity = new() { startDate = Start, endDate = End };
        // Empties the player's decals, patterns and items, so that the result doesn't depend on
        // what the test player owns.
        Change(static player => (player.User.decals, player.User.patterns, player.User.inventoryItems) = ([], [], []));
        Fetch();
        Result(Client.GetActivityLogs());
        ActivityPopUp.Open(type);
        Frames(40, 0.02);
        var banner = Manager.Take<ActivityPopUp>().Object.GetAllBelow<SeasonPackBanner>().Single(banner => banner.GetType() == type);
        Assert.True(banner.IsChosen);
        Assert.Equal(days, banner.Note);
        Assert.StartsWith(words, banner.Words);
        banner.GoOn();
        Frames(20, 0.02);
        // The offer's title is compared with that of the named pack, which shows that the poster
        // opened its own offer and not just any.
        Assert.Equal(
            Data.Packs.First(other => other.Name == pack).OriginalTitle,
            Manager.Take<OfferWindow>().Object.GetBelow<OfferFrame>()!.Title);
    }

    /// <summary>The home screen's card shows the same banners; pressing a sale opens the window with its poster selected.</summary>
    [Fact]
    public void TheCardAtHomeOpensThePoster()
    {
        App.ActivityData.resourcesActivity = null;
        App.ActivityData.tankDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
        Manager.ShowScreen(Manager.Take("GarageHome") as GarageHome);
        Frames(30, 0.02);
        // The search starts at the manager and so covers more than the card; the filter on active
        // banners skips hidden ones.
        var banner = Manager.Object.GetAllBelow<TankSaleBanner>().First(static banner => banner.ActiveInScene);
        banner.Click();
        Frames(30, 0.02);
        var window = Manager.Take<ActivityPopUp>();
        Assert.True(Manager.IsOnTop(window));
        // The window has its own banner for the sale, so it is looked up there instead of checking
        // the one that was clicked.
        Assert.True(window.Object.GetBelow<TankSaleBanner>()!.IsChosen);
    }

    /// <summary>After following a poster and going back, the same poster is selected.</summary>
    [Fact]
    public void WhatWasLookedAtIsThereAgain()
    {
        RunAll();
        ActivityPopUp.Open();
        Frames(40, 0.02);
        var window = Manager.Take<ActivityPopUp>();
        var card = window.Object.GetAllBelow<CrateSaleBanner>().First(static banner => banner.ActiveInScene);
        card.Click();
        Frames(5, 0.02);
        card.GoOn();
        Frames(30, 0.02);
        Assert.False(Manager.IsOnTop(window));
        Manager.Back();
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(window));
        // Exactly one banner may be chosen, and it must be the same object as before, not a new
        // one of the same type.
        Assert.Same(card, Assert.Single(window.Object.GetAllBelow<EventBanner>(), static banner => banner.IsChosen));
    }

    /// <summary>The server knows of no payment, so nothing is granted, and the gift can be pressed again.</summary>
    [Fact]
    public void ARefusedGiftCanBeAskedForAgain()
    {
        // The recharge that makes gifts ready is written by RunAll into the client's profile only,
        // which is why the server refuses them.
        OpenBilling();
        RunAll();
        ActivityPopUp.Open(typeof(RechargeBanner));
        Frames(40, 0.02);
        var window = Manager.Take<ActivityPopUp>();
        Press(Gifts().First());
        Frames(30, 0.02);
        Assert.Empty(Profile.CurrentAccRecharge.receivedRewards);
        // Gifts searches again on each call. First would throw if no tile had returned to the
        // ready stage, so this line checks that as well as the end of waiting.
        Assert.False(Gifts().First().IsWaiting);

        IEnumerable<RewardTile> Gifts() =>
            window.Object.GetAllBelow<RewardTile>().Where(static tile => tile.ActiveInScene && tile.State == RewardTile.Stage.Ready);
    }

    /// <summary>Important news opens the mailbox once. If its picture can't be loaded, a default is shown until a retry succeeds.</summary>
    [Fact]
    public void NewsOpenTheMailOnce()
    {
        const string Drawing = "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8' fill='red'/></svg>";
        // The replies are given in order: the first request for the picture fails, the second
        // delivers the drawing. Content-Length counts bytes, hence the UTF-8 count.
        using var server = new ScriptedServer(
            "HTTP/1.1 500 No\r\nContent-Length: 0\r\n\r\n",
            $"HTTP/1.1 200 OK\r\nContent-Length: {Encoding.UTF8.GetByteCount(Drawing)}\r\n\r\n{Drawing}");
        // Two announcements are current, one without a picture and one with the scripted server's
        // address. The third ends at the present moment and must not be listed, which leaves two
        // rows.
        var config = Host.Get<AnnouncementController.Config>();
        (config.Enabled, config.Announcements) = (true,
        [
            Make("old", App.ServerTime.AddDays(-9)),
            Make("new", App.ServerTime.AddDays(-2), server.Address),
            new Announcement
            {
                Title = { ["default"] = "over" }, StartDate = App.ServerTime.AddDays(-3), EndDate = App.ServerTime, ForceDisplay = true,
                DisplayDate = App.ServerTime,
            },
        ]);
        var controller = Manager.Object.Add(new AnnouncementController());
        FramesUntil(() => Manager.GetWindows().Count > 0);
        // Whoever looks at his letters before that hasn't seen the news.
        MailPopUp.Open();
        Manager.ShowScreen(Manager.BootScreen);
        controller.UpdateMessage();
        var mail = Manager.Take<MailPopUp>();
        FramesUntil(() => Manager.IsOnTop(mail));
        Frames(5, 0.02);
        var rows = mail.Object.GetAllBelow<AnnouncementItem>();
        Assert.Equal(2, rows.Count);
        // Both rows show the default, for different reasons: the first has no picture address, the
        // second got the failed reply.
        Assert.Equal(["events/convoy", "events/convoy"], rows.Select(static row => row.GetBelow<Image>()!.Picture!.Path));
        // It is retried after a minute.
        FramesUntil(() => controller.TextureDict.Count > 0, seconds: 0.5);
        // The row found before the retry must show the new picture, so the open mailbox is updated
        // in place.
        Assert.Equal(server.Address, rows[1].GetBelow<Image>()!.Picture!.Path);

        Manager.ShowScreen(Manager.BootScreen);
        controller.UpdateMessage();
        // The news has now been seen, so another update opens no window.
        Assert.Empty(Manager.GetWindows());

        static Announcement Make(string title, DateTime date, string picture = "") =>
            new() { Title = { ["default"] = title }, DisplayDate = date, ForceDisplay = true, ImageUrl = picture };
    }

    /// <summary>
    /// Makes payments possible and returns only once the store confirms it. Call it before RunAll,
    /// since it fetches the player and the activity logs again.
    /// </summary>
    private void OpenBilling()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        Result(Client.GetActivityLogs());
        FramesUntil(static () => App.Store.CanMakePayments);
    }

    /// <summary>
    /// Starts events by editing the client's data; the server isn't told. The resources and
    /// recharge events are only adjusted, not created, so the configuration must already contain
    /// them.
    /// </summary>
    private static void RunAll()
    {
        var activity = App.ActivityData;
        // Lists all seven days of the week, so that the event runs on whatever day the tests do.
        activity.resourcesActivity!.activeIsoWeekDays = [1, 2, 3, 4, 5, 6, 7];
        (activity.inviteReward, Profile.NewFirstIapBonusStatus, Profile.ClaimInviteRewardsTime) = (new() { energy = 2 }, 0, null);
        activity.christmasActivity = activity.techPointsPackActivity = activity.battlefieldVfxActivity = new()
        {
            startDate = Start, endDate = End,
        };
        activity.noticeActivity = new() { startDate = Start, endDate = End, messages = new() { ["en"] = "The cranes stand again." } };
        activity.doubleActivity = new()
        {
            discount = 150, soft = true, softStartDate = Start, softEndDate = End, chest = true, chestStartDate = Start,
            chestEndDate = End, ammo = true, ammoStartDate = Start, ammoEndDate = End,
        };
        activity.tankDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
        activity.customItemDiscountActivity = new() { discount = 0.7f, startDate = Start, endDate = End };
        activity.upgradeSoftDiscountActivity = new() { discount = 0.77f, startDate = Start, endDate = End, tiers = [1] };
        // Tier 7 is that of the test player's tank, without which the night shift wouldn't be
        // announced to him.
        activity.upgradeDiscountActivity = new() { discount = 0.33f, startDate = Start, endDate = End, tiers = [7] };
        // Pairs each pack of a category with its discounted copy, found by name: a pack called "A"
        // goes with "A Sale". Packs without such a copy are left out.
        activity.discountActivity = [.. ((string[])["HardCurrency", "SoftCurrency", "Ammo", "ChestPack"])
            .Select(static category => new Metagame.DiscountActivityData
        {
            category = category, enable = true, startDate = Start, endDate = End, discount = 0.7f,
            pack = [.. Data.Packs.Where(
                pack => pack.Category.ToString() == category
                    && Data.Packs.Any(copy => copy.Name == pack.Name + " Sale")).Select(static pack =>
                new Metagame.DiscountActivityPackPair
                {
                    originPackId = pack.UniqueId, couponPackId = Data.Packs.First(copy => copy.Name == pack.Name + " Sale").UniqueId,
                })],
        })];
        (activity.totalRechargeActivity!.startDate, activity.totalRechargeActivity.endDate) = (Start, End);
        // The record's key is the start date just given to the recharge event, which ties the
        // amount to that event.
        Profile.AccRecharge = new() { [Start] = new() { totalRecharge = "12" } };
        Profile.NewPlayerScoreData = new() { enabled = true, claimedRewards = [] };
    }
}
