/*
 * Checks when offers expire, return, count as new and lead to a reminder. The constructor prepares
 * a signed-in newcomer, a scripted billing service and a single group of three offers, which the
 * tests reach through _offers. They then move the clock or write end dates into the preferences,
 * and ask App.OffersStats or the pack itself for the result.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Services.Modules;
using Duskroll.Services.Reminders;
using Duskroll.Shop;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Offers;

public sealed class OfferStatsTests : RunTest
{
    private readonly List<OffersStatsController.OfferStats> _offers = [];
    /// <summary>
    /// Taken before a test can switch the culture, and restored by Dispose so that later tests
    /// don't inherit it.
    /// </summary>
    private readonly CultureInfo _culture = CultureInfo.CurrentCulture;

    public OfferStatsTests()
    {
        App.InitializeUserProfile(SignedIn.Newcomer());
        // The billing service and the key are put in place before Store.Initialize, which is
        // called with the profile created above.
        Host.Get<PlatformServices>().Billing = new ScriptedBilling(
            Host, new ScriptedBilling.Product("duskroll.starter", "Starter", "2.99 €", "EUR", 2_990_000));
        Host.Put(new IapData { AndroidPublicKey = "key" });
        App.Store.Initialize(App.UserProfile!, [], null);
        Frames(3);
        GameData.Current.OfferGroups.Clear();
        var group = new OffersStatsController.OfferGroup();
        GameData.Current.OfferGroups.Add(group);
        for (var order = 0; order < 3; order++)
        {
            var pack = SignedIn.Pack("""{ "_category": "Offers" }""");
            pack.BaseStoreInfo = App.Packs.First(other => other.Name == "Starter Pack").BaseStoreInfo;
            // The show orders are 0, 2 and 1, so the last offer in the list comes before the
            // middle one, and order can be told from position.
            group.Offer.Add(new(pack, showOrder: new[] { 0, 2, 1 }[order]));
        }
        _offers = group.Offer;
    }

    public override void Dispose()
    {
        CultureInfo.CurrentCulture = _culture;
        base.Dispose();
    }

    /// <summary>Days since each offer ended; the first one was shown twice, the others once.</summary>
    [Theory]
    [InlineData(8, 2)]
    [InlineData(6, -1)]
    [InlineData(-1, -1)]
    public void AfterAWeekWithoutOffersTheOneThatWasShownLeastComesBack(int latest, int back)
    {
        // With 8 days since the latest end, a week has passed: the second and third offer tie at
        // one showing, and the third returns, having the lower show order and the earlier end.
        // With 6 days nothing returns yet. With -1 the first offer ends only tomorrow, so it is
        // still running, and the second is the last expired one.
        foreach (var (offer, days, times) in _offers.Zip([latest, 10, 30], [2, 1, 1]))
        {
            // In a date format, slash and colon stand for the culture's own separators, hence the
            // invariant culture.
            Host.Get<Preferences>().Set(
                offer.GetExpirationKey(), App.ServerTime.AddDays(-days).ToString("MM/dd/yyyy HH:mm:ss", CultureInfo.InvariantCulture));
            offer.SetTimesShown(times);
            offer.SetSeen(true);
        }
        var stats = App.OffersStats;
        Assert.Equal(latest > 0 ? _offers[0].Pack : _offers[1].Pack, stats.GetLastExpiredPack());
        stats.CheckShouldReshowOffer();
        // FindIndex gives -1 if no offer was renewed, which is the expected value in those cases.
        Assert.Equal(back, _offers.FindIndex(offer => offer.IsUnset));
        if (back >= 0)
            Assert.Equal(
                (true, false, 1),
                (stats.PackSeen(_offers[back].Pack), stats.PackHasExpired(_offers[back].Pack), _offers[back].GetTimesShown()));
        // The renewed offer hasn't been shown yet, so no other one is renewed.
        stats.CheckShouldReshowOffer();
        Assert.Equal(back >= 0 ? 1 : 0, _offers.Count(offer => offer.IsUnset));
    }

    /// <summary>Offers that the player has seen, missed or can't buy yet aren't new.</summary>
    [Fact]
    public void OnlyWhatThePlayerCouldBuyAndHasNotSeenIsNew()
    {
        App.OffersStats.SetSeen(_offers[0].Pack);
        _offers[1].Pack.SetExpired();
        // Moves the clock past the moment at which the second pack was set to expire.
        Time.Advance(TimeSpan.FromSeconds(1));
        Assert.True(App.OffersStats.CheckNewOffer(out var offers));
        Assert.Equal(_offers[2].Pack, Assert.Single(offers).Data);
        // The highest rank is out of a newcomer's reach, so the last remaining offer drops out and
        // the list comes back as null.
        _offers[2].Pack.UnlockedRank = GameData.Current.Ranks[^1];
        Assert.False(App.OffersStats.CheckNewOffer(out offers));
        Assert.Null(offers);
    }

    /// <summary>The saved date doesn't depend on the culture, also for packs whose contents are chosen at the purchase.</summary>
    [Theory]
    [InlineData("en-GB", false)]
    [InlineData("th-TH", true)]
    public void AnOfferEndsInItsTime(string culture, bool isDynamic)
    {
        // British dates put the day before the month, and the Thai calendar counts 2026 as 2569,
        // so a date saved or read with the current culture would go wrong.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(culture);
        var pack = isDynamic ? SignedIn.Record<PackDynamicItemData>("{}") : _offers[0].Pack;
        (pack.ExpirationTime, pack.CycleLimit, pack.CycleDuration) = (TimeSpan.FromHours(50), 1, TimeSpan.FromDays(9));
        // The single purchase of this cycle is already used up, yet the offer must still run for
        // its 50 hours.
        App.UserProfile!.PacksStates[pack.UniqueId] = new() { cycleStartDate = App.ServerTime, cycleCount = 1 };
        pack.StartOffer();
        Assert.Equal(App.ServerTime.AddHours(50), pack.GetExpiration()!.Value, TimeSpan.FromSeconds(1));
        Assert.False(pack.HasExpired());
        Time.Offset += TimeSpan.FromHours(51);
        Assert.True(pack.HasExpired());
        // The next cycle starts a new offer.
        Time.Offset += TimeSpan.FromDays(9);
        // By now 11 days and 3 hours have passed, more than the cycle of 9 days, so the old end
        // date no longer counts.
        Assert.Equal((false, null), (pack.HasExpired(), pack.GetExpiration()));
    }

    [Fact]
    public void AnHourBeforeItEndsAnOfferIsRemembered()
    {
        var pack = _offers[1].Pack;
        pack.ExpirationTime = TimeSpan.FromHours(5);
        Assert.Equal(3, App.OffersStats.GetAllAvaiableOffer().Count);
        pack.StartOffer();
        // The offer runs for 5 hours, so the reminder is due in 4. Assert.Single also fails if the
        // pack's start schedules a second one.
        var reminder = Assert.Single(App.NotificationManager.Scheduler(), n => n.analyticsId.EndsWith("OneHourWarning"));
        Assert.Equal(
            (pack.GetExpiration()!.Value.AddHours(-1), $"{pack.GetExpirationKey()}OneHourWarning"),
            (reminder.fireUTCDate, reminder.analyticsId));
    }
}
