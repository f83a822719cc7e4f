/*
 * Builds the list of local notifications from the player's profile, the shop and the calendar.
 * Scheduler returns early without a usable profile or during a ban with a known end; otherwise it
 * joins the results of the RemindOf methods, many of which yield nothing when their subject
 * doesn't apply. They make their entries with Create, choose among alternative texts with PickOf,
 * and convert server times with ToClientTime. No result is kept, so each call computes the whole
 * list anew.
 */
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Shop;
using GameNotification = Duskroll.Services.Modules.Notifications.GameNotification;

namespace Duskroll.Services.Reminders;

// Creates the notifications. All times are UTC; those in the past are ignored later.
public sealed partial class NotificationManager
{
    /// <summary>Number of days for which notifications are scheduled.</summary>
    private const int DaysAhead = 15;

    private static readonly LocalizationKey[] _partReady = [Texts.PartReady1, Texts.PartReady2, Texts.PartReady3];
    private static readonly LocalizationKey[] _researchReady = [Texts.ResearchReady1, Texts.ResearchReady2];
    private static readonly LocalizationKey[] _leagueFourHours = [Texts.LeagueFourHours1, Texts.LeagueFourHours2];
    private static readonly LocalizationKey[] _leagueSaturday = [Texts.LeagueSaturday1, Texts.LeagueSaturday2];
    private static readonly LocalizationKey[] _leagueFriday = [Texts.LeagueFriday1, Texts.LeagueFriday2];
    private static readonly LocalizationKey[] _newLeague = [Texts.LeagueNew1, Texts.LeagueNew2];
    private static readonly LocalizationKey[] _missionsMorning = [Texts.MissionsMorning1, Texts.MissionsMorning2];
    private static readonly LocalizationKey[] _missionsEvening = [Texts.MissionsEvening1, Texts.MissionsEvening2];
    private static readonly LocalizationKey[] _retention = [Texts.ComeBack1, Texts.ComeBack2, Texts.ComeBack3];

    /// <summary>Returns all notifications to schedule now.</summary>
    public List<GameNotification> Scheduler()
    {
        if (!App.IsValid || App.UserProfile is not { } profile || profile.Id == UniqueId.Empty)
            return [];
        // A ban with a known end replaces all other reminders by a single one at that end.
        if (profile is { IsBanned: true, BannedUntil: { } end })
            return [Create(Texts.BanEnded, ToClientTime(end), "BanEnded")];
        // Read once, so that all reminders of a call are compared with the same moment.
        var now = App.TrustedTime;
        return
        [
            .. RemindOfDeliveries(profile), .. RemindOfFuel(profile), .. RemindOfLeagueReset(profile, now), .. RemindOfLeagueWeek(now.Date),
            .. RemindOfDailyMissions(now),
            .. RemindOfClanMission(now.Date), .. RemindOfOffers(now), .. RemindOfCrates(profile, now), .. RemindOfCoupon(profile, now),
            .. RemindOfSavings(now),
        ];
    }

    private static GameNotification Create(string message, DateTime time, string id) =>
        new() { message = message, fireUTCDate = time, analyticsId = id };

    /// <summary>Uses the text's id as the notification's.</summary>
    private static GameNotification Create(LocalizationKey text, DateTime time) => Create(text, time, text.Id);

    /// <summary>
    /// The offset is server time minus client time: with an offset of two minutes, 12:00 on the
    /// server becomes 11:58 here.
    /// </summary>
    private static DateTime ToClientTime(DateTime serverTime) => serverTime - App.ServerTimeOffset;

    /// <summary>
    /// Needs at least one text, so callers whose switch can give an empty array check its length
    /// first.
    /// </summary>
    private static LocalizationKey PickOf(LocalizationKey[] texts) => texts[Host.Current.Random.Range(0, texts.Length)];

    private static IEnumerable<GameNotification> RemindOfDeliveries(LocalProfile profile)
    {
        foreach (var order in profile.Orders.Where(
            static order => order is { State: Store.OrderState.PendingDelivery, DeliverTime: not null }))
        {
            // Matches only orders with exactly one claimable, of one of these two kinds.
            // Everything else gets an empty array and is skipped below. The values fill the
            // placeholders of the chosen text, so their order matters.
            var (texts, id, values) = order.Buyable.Claimables.ToList() switch
            {
                [TankData.Item.BuyablePartUpgrade part] => (_partReady, "PendingDeliveryUpgrade", new[]
                {
                    part.Tank.Title, part.Part.Title, $"{part.Level + 1}",
                }),
                [TankData.Item.BuyableTechTreeUpgrade tech] => (_researchReady, "PendingDeliveryTechUpgrade", [tech.Tank.Title,
                    tech.Node.Type?.Title
                    ?? ""]),
                _ => ([], "", []),
            };
            if (texts.Length == 0)
                continue;
            var done = ToClientTime(order.DeliverTime!.Value);
            // PickOf runs anew for each of the three, so their wording can differ, while the ids
            // tell them apart by the delay.
            yield return Create(PickOf(texts).GetLocalized(values), done, $"{id}AtDoneTime");
            yield return Create(PickOf(texts).GetLocalized(values), done.AddHours(6), $"{id}SixHoursAfterDone");
            yield return Create(PickOf(texts).GetLocalized(values), done.AddHours(12), $"{id}TwelveHoursAfterDone");
        }
    }

    private static IEnumerable<GameNotification> RemindOfFuel(LocalProfile profile)
    {
        if (profile.IsEnergyFull)
            yield break;
        // Energy recharges by itself, so the moment when it will be full is already known and the
        // later reminders are counted from there.
        var full = ToClientTime(profile.FullRechargeEnergyTime);
        yield return Create(Texts.FuelFull, full, "FullEnergyAtFull");
        yield return Create(Texts.FuelFull, full.AddHours(6), "FullEnergySixHoursAfter");
        yield return Create(Texts.FuelFull, full.AddHours(12), "FullEnergyTwelveHoursAfter");
    }

    private static IEnumerable<GameNotification> RemindOfLeagueReset(LocalProfile profile, DateTime now)
    {
        // A reset at Monday 00:00 client time gives a warning on Sunday at 20:00. Once that has
        // passed, only the one for the following week remains.
        var warning = ToClientTime(profile.NextLeagueReset).AddHours(-4);
        if (warning > now)
            yield return Create(PickOf(_leagueFourHours), warning, "LeagueFourHoursForResetThisWeek");
        yield return Create(PickOf(_leagueFourHours), warning.AddDays(7), "LeagueFourHoursForResetNextWeek");
    }

    private static IEnumerable<GameNotification> RemindOfLeagueWeek(DateTime today)
    {
        // Covers today and the 14 days after it. Hours that have already passed today are included
        // too, unlike in RemindOfDailyMissions.
        for (var i = 0; i < DaysAhead; i++)
        {
            var day = today.AddDays(i);
            // Weekdays without a league event get an empty array, which the length check below
            // leaves out.
            var (texts, hour) = day.DayOfWeek switch
            {
                DayOfWeek.Friday => (_leagueFriday, 20),
                DayOfWeek.Saturday => (_leagueSaturday, 16),
                DayOfWeek.Monday => (_newLeague, 20),
                _ => ([], 0),
            };
            // The week's number distinguishes the same weekday in different weeks.
            if (texts.Length > 0)
                yield return Create(PickOf(texts), day.AddHours(hour), $"League{day.DayOfWeek}{hour}h{i / 7}");
        }
    }

    private static IEnumerable<GameNotification> RemindOfDailyMissions(DateTime now)
    {
        if (App.MissionsManager == null || !MissionsManager.DailyMissionEnabled)
            yield break;
        for (var i = 0; i < DaysAhead; i++)
        {
            var day = now.Date.AddDays(i);
            var (texts, hour) = day.DayOfWeek switch
            {
                DayOfWeek.Tuesday or DayOfWeek.Thursday or DayOfWeek.Sunday => (_missionsMorning, 10),
                DayOfWeek.Wednesday => (_missionsEvening, 18),
                _ => ([], 0),
            };
            // The id contains the day's distance from today, so the same weekday in different
            // weeks gets different ids: a Tuesday two days ahead ends in 2, the next one in 9.
            if (texts.Length > 0 && day.AddHours(hour) > now)
                yield return Create(PickOf(texts), day.AddHours(hour), $"DailyMissions{day.DayOfWeek}{i}");
        }
    }

    /// <summary>The clan mission runs from Monday, its reward can be claimed from a certain weekday on, and the next mission starts after
    /// the weekend.</summary>
    private static IEnumerable<GameNotification> RemindOfClanMission(DateTime today)
    {
        if (App.MissionsManager is not MissionsManager { ClanMission.mission: { } mission })
            yield break;
        var morning = today.AddHours(10);
        // Sunday must be handled here, since DayOfWeek counts it as 0 but ISO as 7. For the
        // remaining days both numbers agree, which the subtraction further down relies on.
        if (today.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday)
        {
            // On Saturday the last-day reminder falls on tomorrow and the one for the new mission
            // on the day after; on Sunday they fall on today and tomorrow. Either way these are
            // Sunday and Monday at 10:00.
            var daysToSunday = today.DayOfWeek == DayOfWeek.Saturday ? 1 : 0;
            yield return Create(Texts.LegionMissionBegun, morning.AddDays(daysToSunday + 1));
            yield return Create(Texts.LegionRewardLastDay, morning.AddDays(daysToSunday));
            yield break;
        }
        // With a claim weekday of 5, a Wednesday (3) gives 5 - 3 = 2 days, so Friday at 10:00. The
        // difference is negative when claiming has already begun, and the time then lies in the
        // past.
        var claimStart = morning.AddDays(mission.Data.BeginClaimIsoWeekday - (int)today.DayOfWeek);
        yield return Create(Texts.LegionRewardReady, claimStart);
        // The mission's last day is the day before claiming starts, Thursday at 10:00 in the same
        // example.
        if (today.DayOfWeek != DayOfWeek.Friday)
            yield return Create(Texts.LegionMissionLastDay, claimStart.AddDays(-1));
    }

    private static IEnumerable<GameNotification> RemindOfOffers(DateTime now)
    {
        foreach (var offer in App.OffersStats.GetAllAvaiableOffer())
        {
            var key = App.OffersStats.GetExpirationKey(offer.Data);
            // Skips an offer whose end isn't stored or can't be read, and one whose warning is due
            // or past. An end at 18:00 gives a warning at 17:00, which is left out from 17:00 on.
            if (ServerDate.Parse(Host.Current.Get<Preferences>().GetText(key)) is not { } end
                || ToClientTime(end).AddHours(-1) is var warning && warning <= now)
                continue;
            // The title can contain a placeholder for a rank, so an offer that no rank unlocked
            // uses the rank for a score of 0.
            var rank = offer.UnlockedRank ?? App.Ranks.GetByScore(0);
            yield return Create(
                Texts.OfferOneHour.GetLocalized(offer.OriginalTitle.Replace("{0}", rank?.Title)),
                warning,
                $"{key}OneHourWarning");
        }
    }

    private static IEnumerable<GameNotification> RemindOfCrates(LocalProfile profile, DateTime now)
    {
        if (!profile.ChestsTutorialDone || profile.ChestSlots is not { Count: > 0 } slots)
            yield break;
        // Only one of three cases applies: no crate at all, crates of which none is being
        // delivered, or a delivery in progress. The first two count from now, as they have no
        // server time to refer to.
        if (slots.AllSlotsEmpty)
            yield return Create(Texts.CrateSlotsEmpty, now.AddHours(1));
        else if (slots.GetDeliveringChest() is not { } slot)
            yield return Create(Texts.CrateForgotten, now.AddMinutes(1));
        else if (App.Chests.Get(slot.ItemId) is { } chest)
        {
            // The crate's name is part of the id, so different crates are told apart.
            var (message, id) = (Texts.CrateReady.GetLocalized(chest.Title), Texts.CrateReady.Id + chest.Name);
            yield return Create(message, ToClientTime(slot.DeliverTime), $"{id}First");
            yield return Create(message, ToClientTime(slot.DeliverTime).AddHours(4), $"{id}4HoursLater");
        }
    }

    private static IEnumerable<GameNotification> RemindOfCoupon(LocalProfile profile, DateTime now)
    {
        // The discount coupon takes precedence; the other one is considered only when there is
        // none.
        if (((Store.IExpirableCoupon?)profile.DiscountCoupon ?? profile.HcRewardCoupon) is not { } coupon)
            return [];
        // Both ids use the weekday on which the coupon ends, not the one of the reminder. A coupon
        // ending on Friday at 12:00 gives Friday at 11:00 and Tuesday at 12:00, and on Wednesday
        // only the former is left.
        var end = ToClientTime(coupon.ExpireTime);
        return After(
            now,
            Create(Texts.CouponOneHour, end.AddHours(-1), $"Coupon1h{end.DayOfWeek}"),
            Create(Texts.CouponThreeDays, end.AddDays(-3), $"Coupon3d{end.DayOfWeek}"));
    }

    private static IEnumerable<GameNotification> RemindOfSavings(DateTime now)
    {
        if (App.PiggyBankManager?.TimeLeftToExpire() is not { } left)
            return [];
        // The remaining time is added to now, so no conversion from server time is needed. With 30
        // hours left, the reminders come in 6 and in 28 hours.
        var end = now + left;
        return After(
            now,
            Create(Texts.SavingsOneDay, end.AddDays(-1), $"Piggy1d{end.DayOfWeek}"),
            Create(Texts.SavingsTwoHours, end.AddHours(-2), $"Piggy2h{end.DayOfWeek}"));
    }

    /// <summary>
    /// Drops reminders that are due exactly now as well as past ones. The filter runs lazily, when
    /// Scheduler builds its list.
    /// </summary>
    private static IEnumerable<GameNotification> After(DateTime now, params GameNotification[] notifications) =>
        notifications.Where(n => n.fireUTCDate > now);
}
