/*
 * Brings check-in calendars, event posters and news into a chosen situation and opens their
 * windows. Pages with shared state write it to App.UserProfile and App.ActivityData in a static
 * Prepare, then open the window or let Fill call Prepare; other pages hand their data to the
 * window directly. Derived pages start from the state of their base and change a few values. Most
 * dates are counted from App.ServerTime, so the situation stays the same on whatever day the page
 * is shown.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Events.Windows.Unused;
using Duskroll.Garage.Windows;
using Duskroll.LocalServer.Configuration;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Social.Mail.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>The fourth day: one was missed, and today's gift can be claimed.</summary>
public class SevenDaysPage : WindowPage<SevenDayCheckIn>
{
    public override float ShotAfter => 1;

    /// <summary>
    /// Stores the event in the profile and returns that same object, so a caller can go on changing
    /// it before the window opens.
    /// </summary>
    internal static NewCheckInEvent Prepare()
    {
        // Injected first, because the rewards are read from the activity data next, without a
        // check for null.
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        var told = App.ActivityData.newCheckInRewards!.rewards!;
        // The event lasts 3.6 + 3.4 = 7 days. Numbers count from 0: 3 is the fourth day, and in
        // [0, 2] day 1 is the one missed and 3 is still open.
        return App.UserProfile!.CheckIn = new()
        {
            enabled = true, startDate = App.ServerTime.AddDays(-3.6), endDate = App.ServerTime.AddDays(3.4), currentNumber = 3,
            collectedList = [0, 2], extraCollectedList = [],
            rewards = [.. told[0].rewards!.Select(InLeague)], extraRewards = [.. told[1].rewards!.Select(InLeague)],
            fillCheckCost = [3, 3, 3, 3, 3, 3, 3],
        };
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        SevenDayCheckIn.Open();
    }

    /// <summary>
    /// Nothing to fill: the window finds its data in the profile, where Prepare put it before
    /// opening.
    /// </summary>
    protected override void Fill(SevenDayCheckIn window)
    {
    }

    private static Email.Annex InLeague(Email.Annex gift)
    {
        // Writing to JSON and reading back gives a separate copy, so the multiplication leaves the
        // configured gift as it was. A gift of 2 becomes 480, and one of 0 stays 0.
        var own = Json.Read<Email.Annex>(Json.Write(gift))!;
        own.softCurrency *= 240;
        return own;
    }
}

/// <summary>With the extra card, after a full week.</summary>
public sealed class FullWeekPage : SevenDaysPage
{
    public override string Name => "windows/SevenDayCheckIn-full";

    protected override void Open(ScreenManager manager)
    {
        // Changes the event that Prepare has just stored, before the window opens. Number 6 is the
        // seventh day; all seven normal gifts are taken, but only the first three of the extra
        // ones.
        var calendar = Prepare();
        (calendar.currentNumber, calendar.hasExtraRewards, calendar.collectedList, calendar.extraCollectedList) =
            (6, true, [0, 1, 2, 3, 4, 5, 6], [0, 1, 2]);
        SevenDayCheckIn.Open();
    }
}

public sealed class ExtraCardPage : WindowPage<BuyExtraSevenDayCheckinWindow>
{
    /// <summary>
    /// Leaves the window argument alone and only prepares the profile.
    /// </summary>
    protected override void Fill(BuyExtraSevenDayCheckinWindow window) => SevenDaysPage.Prepare();
}

public sealed class GiftOfTheDayPage : WindowPage<CheckInNormalRewardsPopup>
{
    protected override void Fill(CheckInNormalRewardsPopup window) => window.Setup(new CheckInReward { softCurrency = 480 });
}

/// <summary>The longer calendar, which is only shown if the server enables it.</summary>
public sealed class CalendarPage : WindowPage<CheckInRewardsWindow>
{
    /// <summary>
    /// The order of the tests matters: day 21 is divisible by both 7 and 3 and must give a crate.
    /// Of the 28 days, 4 give a crate, 8 hard currency and 16 soft currency. The dates also span 9
    /// + 19 = 28 days.
    /// </summary>
    protected override void Fill(CheckInRewardsWindow window) => window.Setup(new()
    {
        enabled = true, startDate = App.ServerTime.AddDays(-9), endDate = App.ServerTime.AddDays(19), rewardsCollected = 10,
        reward = new() { hardCurrency = 5 },
        rewards =
        [
            .. Enumerable.Range(1, 28)
                .Select(static day => day % 7 == 0 ? new CheckInReward { goldCrate = 1 }
                    : day % 3 == 0 ? new() { hardCurrency = 5 }
                    : new() { softCurrency = 240 }),
        ],
    });
}

/// <summary>The fourth day of Christmas: a gift can be claimed, and the first crate opened.</summary>
public class ChristmasPage : WindowPage<XmasEventWindow>
{
    public override float ShotAfter => 0.9f;

    internal static void Prepare()
    {
        // Both activities refer to one object, so a later change to either shows in the other.
        App.ActivityData.christmasSnowActivity = App.ActivityData.christmasActivity = new()
        {
            startDate = "2000-01-01", endDate = "2099-01-01",
        };
        XmasEventReward silver = new() { softCurrency = 240 }, gold = new() { hardCurrency = 3 }, crate = new() { silverCrate = 1 };
        // dayIndex counts from 0, so 3 is the fourth day, in step with a start 3.8 days ago. The
        // four collected entries reach the first big reward at 4 check-ins, but not those at 8 and
        // 12. The 14 daily rewards have a crate at the end of each week.
        App.UserProfile!.Christmas = new()
        {
            enabled = true, startDate = App.ServerTime.AddDays(-3.8), dayIndex = 3, collectedRewards = ["0", "1", "2", "3"],
            reward = silver,
            rewards = [silver, gold, silver, silver, gold, silver, crate, silver, gold, silver, silver, gold, silver, crate],
            bigRewards =
            [
                new() { nCheckins = 4, silverCrate = 1 },
                new() { nCheckins = 8, goldCrate = 1 },
                new() { nCheckins = 12, platinumCrate = 1 },
            ],
        };
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        // Needs a Hangar among the host's scenes; without one this line throws.
        manager.Host.Scenes.Find<Hangar>()!.HasSnow = true;
        XmasEventWindow.Open();
    }

    protected override void Fill(XmasEventWindow window)
    {
    }
}

/// <summary>The night after the last day, with a crate that wasn't claimed.</summary>
public sealed class ChristmasIsOverPage : ChristmasPage
{
    public override string Name => "windows/ChristmasIsOver";

    protected override void Open(ScreenManager manager)
    {
        // Has to run first, since it calls Prepare, which creates the calendar anew and would
        // overwrite the changes below.
        base.Open(manager);
        // With 14 rewards the last index is 13, and a start 14 days ago puts the present just past
        // it. Touch follows once all three values are in place.
        var calendar = App.UserProfile!.Christmas!;
        (calendar.startDate, calendar.dayIndex, calendar.reward) = (App.ServerTime.AddDays(-14), 13, null);
        App.UserProfile!.Touch();
    }
}

/// <summary>A weekend with many events.</summary>
public class EventsPage : WindowPage<ActivityPopUp>
{
    private const string Start = "2000-01-01 00:00:00";

    public override float ShotAfter => 1.5f;

    /// <summary>
    /// The banner that Open asks for. A subclass that needs only another banner overrides this and
    /// keeps the rest.
    /// </summary>
    protected virtual Type? Wanted => typeof(WeekendBanner);

    /// <summary>
    /// Also used by the weekend and festival pages, so a change here shows in their windows too.
    /// </summary>
    internal static void Prepare()
    {
        // Comes first, so that the events set below are applied to the injected values and not
        // replaced by them.
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        // Written in the same pattern as Start, because the activities hold their dates as text.
        var end = $"{App.ServerTime.AddHours(28):yyyy-MM-dd HH:mm:ss}";
        var activity = App.ActivityData;
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        // All seven weekdays are active, so the page doesn't depend on the day it is run.
        activity.resourcesActivity!.activeIsoWeekDays = [1, 2, 3, 4, 5, 6, 7];
        activity.tankDiscountActivity = new() { startDate = Start, endDate = end, discount = 0.7f };
        activity.upgradeSoftDiscountActivity = new() { startDate = Start, endDate = end, discount = 0.75f, tiers = [4] };
        activity.doubleActivity = new()
        {
            discount = 150, soft = true, softStartDate = Start, softEndDate = end, chest = true, chestStartDate = Start, chestEndDate = end,
        };
        activity.customItemDiscountActivity = new() { startDate = Start, endDate = end, discount = 0.7f };
        App.UserProfile!.NewPlayerScoreData = new() { enabled = true, claimedRewards = ["13"] };
        MilitaryOrderPage.PrepareOrder();
    }

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        ActivityPopUp.Open(Wanted);
    }

    protected override void Fill(ActivityPopUp window)
    {
    }
}

public sealed class SalePosterPage : EventsPage
{
    public override string Name => "windows/ActivityPopUp-sale";

    protected override Type? Wanted => typeof(TankSaleBanner);
}

/// <summary>A limited-time pack, offered to a player of a lower rank.</summary>
public sealed class OfferPosterPage : EventsPage
{
    public override string Name => "windows/ActivityPopUp-offer";

    /// <summary>
    /// Signs in and lowers the battle figures before the offers are prepared, then opens billing
    /// ahead of the store. The banner is requested 0.1 seconds later. This method names its banner
    /// itself and doesn't go through Wanted.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        GameRun.SignIn();
        App.UserProfile!.Stats = App.UserProfile!.Stats with { Battles = 60, Score = 3400 };
        Prepare();
        Duskroll.LocalServer.TrialBilling.Open(manager.Host, static () => null);
        App.OpenStore(App.UserProfile!);
        manager.After(0.1f, static () => ActivityPopUp.Open(typeof(TankOfferBanner)));
    }
}

/// <summary>Without any event.</summary>
public sealed class QuietEventsPage : EventsPage
{
    public override string Name => "windows/ActivityPopUp-quiet";

    /// <summary>
    /// Skips Prepare on purpose of its state: it injects the configured values, then clears two
    /// activities and the new player's score, and opens the window without naming a banner.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        App.ActivityData.resourcesActivity = null;
        App.ActivityData.battlefieldVfxActivity = null;
        App.UserProfile!.NewPlayerScoreData = null;
        ActivityPopUp.Open();
    }
}

/// <summary>A player who has spent 24 dollars during the event.</summary>
public sealed class RechargePosterPage : EventsPage
{
    public override string Name => "windows/ActivityPopUp-recharge";

    protected override Type? Wanted => typeof(RechargeBanner);

    protected override void Open(ScreenManager manager)
    {
        Prepare();
        Duskroll.LocalServer.TrialBilling.Open(manager.Host, static () => null);
        App.OpenStore(App.UserProfile!);
        // The start date must be set before the next step, which uses it as the key of the
        // player's recharge record. A record under another date wouldn't belong to this event.
        var activity = App.ActivityData.totalRechargeActivity!;
        (activity.startDate, activity.endDate) = ("2000-01-01 00:00:00", $"{App.ServerTime.AddDays(9):yyyy-MM-dd HH:mm:ss}");
        App.UserProfile!.AccRecharge = new() { [activity.startDate] = new() { totalRecharge = "24", receivedRewards = ["5"] } };
        manager.After(0.1f, static () => ActivityPopUp.Open(typeof(RechargeBanner)));
    }
}

public sealed class WeekendPage : WindowPage<WeekendActivityPopUp>
{
    protected override void Fill(WeekendActivityPopUp window) => EventsPage.Prepare();
}

public sealed class FestivalPage : WindowPage<FestivalActivityPopUp>
{
    protected override void Fill(FestivalActivityPopUp window) => EventsPage.Prepare();
}

/// <summary>Three news items, one of them without a picture of its own.</summary>
public sealed class NewsMailPage : WindowPage
{
    public override string Name => "screens/mail-news";

    public override Type Window => typeof(MailPopUp);

    protected override void Open(ScreenManager manager)
    {
        // Changes the host's own configuration object, so the items have to be in it before the
        // mail window opens.
        var config = manager.Host.Get<AnnouncementController.Config>();
        (config.Enabled, config.Announcements) = (true,
        [
            Make(
                "Tanks on the move",
                "The workshop has taken apart every gearbox and put it together again. Turns are smoother, hills are shorter, "
                + "and reverse gear no longer sounds like a mill.",
                1),
            Make(
                "Old Harbour is open again",
                "The cranes stand, the water is where it belongs, and there are two new ways to the middle. "
                + "Take the one behind the crates: nobody looks there.",
                6),
            Make(
                "Thank you for half a year",
                "Six months ago three of us pushed the first tank out of the shed. Yesterday you fought more battles than it has rivets.",
                30),
        ]);
        MailPopUp.Open(typeof(NewsPage));
    }

    /// <summary>
    /// Text is stored under the "default" key only. The age also decides about the second link: of
    /// 1, 6 and 30 days, only 30 is above 10 and gets one.
    /// </summary>
    private static Announcement Make(string title, string text, int daysAgo) => new()
    {
        Title = { ["default"] = title }, Content = { ["default"] = text }, DisplayDate = App.ServerTime.AddDays(-daysAgo),
        GenericLink = "https://example.com/news", FacebookLink = daysAgo > 10 ? "https://example.com/" : "",
    };
}
