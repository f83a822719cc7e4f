/*
 * Checks what the tracking calls report, and to whom. Every test starts with a newcomer's profile,
 * calls Analytics or AnalyticsEventX, and then reads the reports in one of two places: the
 * recorder of EventServices, which keeps the events of the outside services, or a Logger added to
 * the analytics module, which turns each event into a line of text. A Logger hears only what comes
 * after it was added. Some services receive their events frame by frame, so tests that depend on
 * these step frames before they look.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Services.Modules.AnalyticsModule;
using Duskroll.Shop;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;
using Analytics = Duskroll.Tracking.Analytics;
using AnalyticsEventX = Duskroll.Tracking.AnalyticsEventX;
using Module = Duskroll.Services.Modules.AnalyticsModule.Analytics;

namespace Duskroll.Tests.Tracking;

public sealed class AnalyticsTests : RunTest
{
    /// <summary>
    /// Taken from the host, so that its switches and its Recorder belong to the services the
    /// tracking calls report to.
    /// </summary>
    private readonly EventServices _services;

    /// <summary>
    /// The environment has to exist before its GUID can be set, and the profile before its Id. Both
    /// get the same fixed value, so that no test depends on a generated id.
    /// </summary>
    public AnalyticsTests()
    {
        _services = Host.Get<EventServices>();
        App.UseEnvironment(new AppEnvironment());
        App.Env.GUID = "01020304-0506-0708-090a-0b0c0d0e0f10";
        App.InitializeUserProfile(SignedIn.Newcomer());
        App.UserProfile!.Id = new("01020304-0506-0708-090a-0b0c0d0e0f10");
    }

    [Fact]
    public void TheFirstServiceTakesOneEventAFrameAndWaitsUntilItIsReady()
    {
        // While it is switched off, this service gets nothing, but its events are kept for later.
        // The other service isn't held up by that.
        _services.FirebaseEnabled = false;
        Analytics.TrackComebackPack();
        Analytics.TrackUnlockHighMilitary();
        Frames(3);
        Assert.Equal(["ClaimComebackPack", "UnlockHighMilitary"], Told("facebook"));
        Assert.Empty(Told("firebase"));
        _services.FirebaseEnabled = true;
        // Stops at the first frame that delivers something. Only one of the two waiting events may
        // have arrived by then, and the next frame brings the other, in the order of the calls.
        FramesUntil(() => Told("firebase").Any());
        Assert.Equal(["ClaimComebackPack"], Told("firebase"));
        Frame();
        Assert.Equal(["ClaimComebackPack", "UnlockHighMilitary"], Told("firebase"));
    }

    [Fact]
    public void NobodyOutsideLearnsThePrivateId()
    {
        var id = App.UserProfile!.Id.ToString();
        Analytics.SetTADynamicSuperProperties();
        Analytics.Init(App.UserProfile!.Id, App.UserProfile!.PublicId, "Ann");
        Analytics.SendUpdateUserSetThinkingLogEvent(false);
        Analytics.StartSession();
        Frames(20);
        // Without this, the next check would also pass if nothing had been recorded at all.
        Assert.NotEmpty(_services.Recorder.Events);
        Assert.DoesNotContain(_services.Recorder.Events, told => told.ToString().Contains(id));
        Assert.Contains(_services.Recorder.Events, told => told.ToString().Contains($"|{App.UserProfile!.EquippedTank!.Data.TitleZhs}"));
    }

    [Fact]
    public void OneWhoFailsKeepsNothingFromTheOthers()
    {
        List<string> heard = [];
        var module = Module.Instance!;
        // The failing logger is added before the listening one, so an exception that got through
        // would keep the second from hearing anything.
        module.Loggers.Add(new Logger(_ => throw new InvalidOperationException("full")));
        module.Loggers.Add(new Logger(heard.Add));
        Analytics.CurrencyVariation(Store.Currency.Hard, "Pack", -30, 70);
        Assert.Equal(["HardCurrencyVar Kind=Pack Delta=-30 BalanceAfter=70"], heard);
        var change = Assert.Single(_services.Recorder.Events);
        // The balance before the change is calculated from the other two numbers: 70 - (-30) =
        // 100. Only the beginning is compared, so further fields may follow.
        Assert.StartsWith(
            "thinkingdata item_change currency=Hard, change_reason=Pack, change_type=消耗, change_num=-30, change_after=70, "
            + "change_before=100",
            change.ToString());
    }

    [Fact]
    public void DaysWithTheGameAreCountedOncePerDay()
    {
        for (var day = 0; day < 3; day++)
        {
            Analytics.StartSession();
            // The second start on the same day must not count: six starts on three days give three
            // LoginIntervalDays, and each of the other milestones comes once.
            Analytics.StartSession();
            Frame();
            Time.Advance(TimeSpan.FromDays(1).TotalSeconds);
        }
        // FirebaseLogin is filtered out, so this doesn't check how often it is sent.
        Assert.Equal(
            [
                "LoginIntervalDays", "LoginIntervalDays", "LoginIntervalDays", "Active3_7days", "fb_mobile_achievement_unlocked",
                "login_ge_2_day",
            ],
            Told("facebook").Where(name => name != "FirebaseLogin"));
    }

    /// <summary>The Thai calendar is 543 years ahead, so dates have to be saved independently of the culture.</summary>
    [Fact]
    public void WhoChangesTheLanguageKeepsHisDays()
    {
        // Restored in the finally block, so that a failed check doesn't leave a foreign culture to
        // whatever runs next on this thread.
        var usual = CultureInfo.CurrentCulture;
        try
        {
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("th-TH");
            Analytics.StartSession();
            // The argument isn't the number of days that is reported: 2 is passed here, and days=0
            // is expected.
            Analytics.StayInCurrentLevelDays(2);
            Time.Advance(TimeSpan.FromDays(3).TotalSeconds);
            // Dates saved under the Thai culture are now read under the German one. If the year
            // had been written in the Thai calendar, the interval would be off by centuries
            // instead of being 3.
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
            Analytics.StartSession();
            Analytics.StayInCurrentLevelDays(3);
        }
        finally
        {
            CultureInfo.CurrentCulture = usual;
        }
        Frames(20);
        var told = _services.Recorder.Events.Where(told => told is { Service: "firebase", Name: "LoginIntervalDays" or "LevelStayed" });
        // The two events spell the key differently, so the pattern accepts both and the result
        // shows which is which. It also accepts a minus sign, so a negative interval would appear
        // in the failure message.
        Assert.Equal(["Days=0", "days=0", "Days=3", "days=3"], told.Select(told => Regex.Match($"{told}", "[Dd]ays=-?[0-9]+").Value));
    }

    [Fact]
    public void ANewcomersGroupsAreToldOnce()
    {
        List<string> groups = [];
        // Only the name is kept, which is everything up to the first space.
        Module.Instance!.Loggers.Add(new Logger(line => groups.Add(line.Split(' ')[0])));
        AnalyticsEventX.Init(App.UserProfile!.Id);
        AnalyticsEventX.BoughtProduct(Store.Currency.Iap);
        // The second purchase must not repeat any group.
        AnalyticsEventX.BoughtProduct(Store.Currency.Iap);
        // Three windows and three bands make nine names, from eventx_dsi2_pop5 to
        // eventx_dsi7_pop20.
        string[] all = [.. from window in new[] { 2, 4, 7 } from band in new[] { 5, 10, 20 } select $"eventx_dsi{window}_pop{band}"];
        // Both sides are sorted, so the order of the reports is free, but a missing or repeated
        // name still fails.
        Assert.Equal(all.Order(), groups.Order());
    }

    /// <summary>A cancelled purchase doesn't make the player a buyer, and no spending is reported.</summary>
    [Fact]
    public void WhatWasCancelledOrRefusedIsNoPurchase()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        AnalyticsEventX.Init(App.UserProfile!.Id);
        Analytics.ItemPurchased(
            App.Packs.First(static pack => pack.Name == "Gold 1").CreatePackItem(), Store.Currency.Iap, false, "Canceled");
        Analytics.BuyOpenChest(App.Chests[0], 60, 5, successful: false, hasAnyUnlocking: true);
        // The refused attempt itself is reported. This also proves that the logger was listening,
        // since the next check would pass on an empty list too.
        Assert.Contains(heard, static line => line.StartsWith("BuyOpenChest", StringComparison.Ordinal));
        Assert.DoesNotContain(heard, static line => line.Contains("converted=True") || line.Contains("CurrencyVar"));
    }

    /// <summary>Kept as it is, since the evaluation of the reports relies on it.</summary>
    [Fact]
    public void AThingWithTwoPricesIsPaidTwice()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        var (profile, tank) = (App.UserProfile!, App.UserProfile!.EquippedTank!);
        tank.Data.BaseStoreInfo = new(softCurrencyCost: 500, hardCurrencyCost: 20, null, null, TimeSpan.Zero);
        Analytics.ItemPurchased(tank, Store.Currency.Hard, true, null);
        // Both lines carry the hard price of 20 and differ only in the balance, first the hard one
        // and then the soft one. The soft price of 500 doesn't appear as a change.
        Assert.Equal(
            new[] { profile.HardCurrency, profile.SoftCurrency }
                .Select(balance => $"HardCurrencyVar Kind=Tank Delta=-20 BalanceAfter={balance}"),
            heard);
    }

    /// <summary>The reported changes add up to the player's balance.</summary>
    [Fact]
    public void ABoughtPacksReportsAddUp()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        var profile = App.UserProfile!;
        // Needs a pack that is paid for in one currency and gives the other, so that a single
        // purchase moves both.
        var pack =
            App.Packs.First(
                static pack => pack.Category == PackItemData.PackCategory.SoftCurrency && pack.BaseStoreInfo.HardCurrency.Value > 0)
                    .CreatePackItem();
        // Read before the purchase, since the expected gain is the difference between the soft
        // balance at the end and this one.
        var (soft, hard) = (profile.SoftCurrency, profile.HardCurrency);
        Analytics.ItemPurchased(pack, Store.Currency.Hard, true, null);
        Store.CurrentBuyable = pack;
        profile.ApplyChanges(pack.Claimables.OfType<LocalProfile.IProfileChange>());
        // Exactly one line per currency is expected, although the purchase is reported and its
        // contents are applied in separate calls. A second report of the gain would break the sum.
        // The hard balance is the one read at the beginning, because nothing in this test takes
        // the price from the profile.
        Assert.Equal(
            [
                $"SoftCurrencyVar Kind=Pack Delta={profile.SoftCurrency - soft} BalanceAfter={profile.SoftCurrency}",
                $"HardCurrencyVar Kind=Pack Delta={-pack.StoreInfo.HardCurrency.Value} BalanceAfter={hard}",
            ],
            heard.Where(static line => line.Contains("CurrencyVar")));
    }

    [Fact]
    public void SeveralOfAPackAreToldAsSeveral()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        var pack =
            App.Packs.First(
                static pack => pack.Category == PackItemData.PackCategory.SoftCurrency && pack.BaseStoreInfo.HardCurrency.Value > 0)
                    .CreatePackItem();
        // The order carries the count, so the reports have to multiply the price of one pack by 3.
        Analytics.ItemPurchased(new Store.Order(pack, Store.Currency.Hard, null, false) { Count = 3 }, true, null);
        var price = 3 * pack.StoreInfo.HardCurrency.Value;
        // The space after the price matters: without it, a price of 30 would also match a change
        // of -300.
        Assert.Contains(heard, line => line.StartsWith($"HardCurrencyVar Kind=Pack Delta=-{price} ", StringComparison.Ordinal));
        // Both texts have to be in the same event, so the right amount in another currency doesn't
        // count.
        Assert.Contains(
            _services.Recorder.Events,
            told => told.ToString().Contains("v_currency_name=Hard") && told.ToString().Contains($"value={price}"));
    }

    /// <summary>Renewing VIP isn't reported as a new purchase.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASubscriptionIsAPurchaseOnce(bool hasVip)
    {
        // A date in the future means that VIP is still running, which makes this purchase a
        // renewal.
        if (hasVip)
            App.UserProfile!.VipEndingDate = App.ServerTime.AddDays(3);
        // The pack must have an IapId, as it is bought with Store.Currency.Iap below.
        var pack =
            App.Packs.First(static pack => pack.Category == PackItemData.PackCategory.Subscription && pack.BaseStoreInfo.IapId != null);
        Analytics.ItemPurchased(pack.CreatePackItem(), Store.Currency.Iap, true, null);
        // Gives the services time to receive their events. Otherwise the case that expects no
        // PurchaseInfo could pass merely because it hadn't arrived yet.
        Frames(20);
        Assert.Equal(!hasVip, _services.Recorder.Events.Any(static told => told.ToString().Contains("PurchaseInfo")));
    }

    /// <summary>Later weeks, also those after a pause, are reported at their price.</summary>
    [Theory]
    [InlineData(false, "1")]
    [InlineData(true, "4")]
    public void TheFirstWeekOfVipIsATrial(bool hadVip, string price)
    {
        // Only the first date is set, 30 days back, and no ending date. That is a player who comes
        // back after a pause, and he is reported at 4 instead of the trial's 1.
        if (hadVip)
            App.UserProfile!.VipInitialDate = App.ServerTime.AddDays(-30);
        Analytics.ItemPurchased(
            App.Packs.First(static pack => pack.Name == "Premium Week").CreatePackItem(), Store.Currency.Iap, true, null);
        // The comma closes the number, so that 1 doesn't match 10 or 1.5.
        Assert.Contains(_services.Recorder.Events, told => told.ToString().Contains($"af_revenue={price},"));
    }

    /// <summary>The reported spending includes the discount, but the item's reported value doesn't.</summary>
    [Fact]
    public void ASaleIsSeenInTheBalanceOnly()
    {
        var tank = App.UserProfile!.EquippedTank!;
        tank.Data.BaseStoreInfo = new(null, hardCurrencyCost: 20, null, null, TimeSpan.Zero);
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        // Half of 20 is 10, so the balance is reported with -10 while the value stays at 20. The
        // dates lie a century apart so that the sale is running at the time of the test.
        App.ActivityData.tankDiscountActivity = new() { discount = 0.5f, startDate = "2000-01-01", endDate = "2100-01-01" };
        Analytics.ItemPurchased(tank, Store.Currency.Hard, true, null);
        Assert.Contains(_services.Recorder.Events, static told => told.ToString().Contains("change_num=-10,"));
        Assert.Contains(
            _services.Recorder.Events,
            static told => told.ToString().Contains("v_currency_name=Hard") && told.ToString().Contains("value=20"));
    }

    [Fact]
    public void WhatThePlayerThinksOfAdviceIsReported()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        var (profile, tank) = (App.UserProfile!, App.UserProfile!.EquippedTank!);
        // With the hard price alone, the advice has to be reported as Currency=Hard Price=20.
        tank.Data.BaseStoreInfo = new(null, hardCurrencyCost: 20, null, null, TimeSpan.Zero);
        Analytics.AcceptedTankAdvise(tank.Data, AdviseType.NewTank);
        Analytics.RefusedTankAdvise(tank.GetBuyablePartUpgrade(TankData.PartName.Turret, 0), AdviseType.UpgradeBuy);
        // A whole tank has no upgrade level, so "unknown" is reported. Only the beginning is
        // compared, up to the player's hard currency.
        Assert.StartsWith(
            $"AdviseEvent Accepted=True Kind=Tank ItemId={tank.Name} Currency=Hard Price=20 UpgradeLevel=unknown "
            + $"PlayerHard={profile.HardCurrency}",
            heard[0]);
        // An upgrade is identified by the tank's name and the part, joined by an underscore. Its
        // price comes from the game data, so the comparison stops before the number.
        Assert.StartsWith($"AdviseEvent Accepted=False Kind=UpgradeBuy ItemId={tank.Name}_Turret Currency=Soft Price=", heard[1]);
    }

    [Fact]
    public void AnEmptyCrateIsReported()
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        Analytics.OpenChest(App.Chests[0], 12, new ChestRewards());
        // Both currency reports come before the crate's own, even when the rewards are empty.
        Assert.Equal(["SoftCurrencyVar", "HardCurrencyVar", "OpenChest"], heard.Select(line => line.Split(' ')[0]));
        // The last line is that of OpenChest. The space right after the equals sign shows that the
        // value is empty and that another parameter follows.
        Assert.Contains("AcquiredCards= ", heard[^1]);
    }

    /// <summary>Damaged data of the interrupted match must not prevent signing in.</summary>
    [Theory]
    [InlineData("{\"Source\":\"ApplicationPause\",\"MatchTime\":12,\"Playing\":true}",
        "MatchInterrupted Source=ApplicationPause MatchTime=12 Playing=True")]
    [InlineData("null", "MatchInterrupted ")]
    [InlineData("{\"Source\":")]
    public void AnInterruptedMatchIsToldAtTheNextStart(string kept, params string[] told)
    {
        List<string> heard = [];
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        // The text is stored as it is, before Init reads it. A complete object becomes the event's
        // parameters, "null" gives the event without parameters, and text that breaks off gives no
        // event, which is why the last case has no expected line.
        Host.Get<Preferences>().Set("MatchInterruptedEvent", kept);
        Analytics.Init(App.UserProfile!.Id, App.UserProfile!.PublicId, "Ann");
        // The first call uses up the stored text, so the second must not report the match again.
        Analytics.Init(App.UserProfile!.Id, App.UserProfile!.PublicId, "Ann");
        Assert.Equal(told, heard.Where(static line => line.StartsWith("MatchInterrupted", StringComparison.Ordinal)));
        // This holds for the damaged text too, so it isn't read again at each start.
        Assert.False(Host.Get<Preferences>().Has("MatchInterruptedEvent"));
    }

    [Fact]
    public void ACardIsReportedWhenItIsTakenAlongAndWhenItIsTakenOut()
    {
        List<string> heard = [];
        var (profile, card) = (App.UserProfile!, GameData.Current.Cards[0]);
        Module.Instance!.Loggers.Add(new Logger(heard.Add));
        // Empties the slot, so that the next call puts the card in instead of taking it out. The
        // logger is already listening, but the expected lines contain nothing about this step.
        profile.SetPowerUpCardSlot(null, 0, notifyServer: false);
        profile.EquipCard(card, 0);
        // Equipping the same card in the same slot again removes it. The first call therefore
        // reports only the new card, and this one only the old card.
        profile.EquipCard(card, 0);
        var start = $"InventoryPowerUpEquipped PlayerId={profile.PublicId} SlotIndex=0";
        Assert.Equal(
            [$"{start} NewCardId={card.UniqueId} NewCardName={card.Name}", $"{start} OldCardId={card.UniqueId} OldCardName={card.Name}"],
            heard);
    }

    /// <summary>
    /// Evaluated anew each time it is enumerated, so a condition that calls it in every frame sees
    /// the events that have arrived since.
    /// </summary>
    private IEnumerable<string> Told(string service) =>
        _services.Recorder.Events.Where(told => told.Service == service).Select(told => told.Name);

    /// <summary>
    /// Writes an event as its name, a space and the parameters as key=value in their given order.
    /// Without parameters the space remains, which explains expected texts such as
    /// "MatchInterrupted " with a space at the end. Whether the event is timed doesn't show.
    /// </summary>
    private sealed class Logger(Action<string> log) : IAnalyticsLogger
    {
        public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
            log($"{name} {string.Join(' ', (parameters ?? new Dictionary<string, object?>()).Select(p => $"{p.Key}={p.Value}"))}");
    }
}
