/*
 * Uses the store's windows as a player would and compares the client's profile with what the local
 * server kept. A typical test prepares data, calls Fetch so that the client takes it over, opens
 * StoreWindow, chooses a tab and steps frames before it presses a PriceButton and reads both
 * balances. Tests that need real-money payments open TrialBilling, fetch, and wait for
 * CanMakePayments. Where rules are changed, the client's and the server's copies usually have to
 * change together, or the two would decide differently. Small helpers find cards, labels and
 * badges by their text.
 */
using System.Globalization;
using System.Reflection;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.Server.Configuration;
using Duskroll.Shell;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Shop.Windows.Unused;
using Duskroll.Tests.Ui;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shop;

public sealed class StoreWindowTests : WindowTest
{
    /// <summary>
    /// Tests here overwrite packs, crates, ammo and the server's configuration, not just one
    /// player's data.
    /// </summary>
    protected override bool ChangesRules => true;

    /// <summary>
    /// A single press pays, opens the crate and credits its contents. No StoreClerk is installed,
    /// so the confirmation that DearThingsAreAskedFor meets doesn't appear. The price button then
    /// stays disabled until the week is over.
    /// </summary>
    [Fact]
    public void ACrateIsBoughtOnceAWeekAndOpenedAtOnce()
    {
        var (gold, cards) = (Kept().hardCurrency, Kept().cardCollection!.Values.Sum());
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        Press(Card(window, "Silver Crate").GetBelow<PriceButton>()!);
        var after = Kept();
        // Gold is checked as a range because the crate's random contents may give a little back.
        Assert.InRange(after.hardCurrency, gold - 39, gold - 38);
        Assert.Equal(cards + 6, after.cardCollection!.Values.Sum());
        Assert.Equal((after.hardCurrency, after.softCurrency), (Profile.HardCurrency, Profile.SoftCurrency));
        Assert.False(Card(window, "Silver Crate").GetBelow<PriceButton>()!.Interactable);
        // The extra 0.1 day puts the clock 2.4 hours past the week, so the check doesn't depend on
        // the exact boundary.
        Time.Offset += TimeSpan.FromDays(7.1);
        Frames(3);
        Assert.True(Card(window, "Silver Crate").GetBelow<PriceButton>()!.Interactable);
    }

    /// <summary>Tabs without anything to sell are hidden; with real-money payments all are shown.</summary>
    [Fact]
    public void TabsSellWhatCanBeBoughtHere()
    {
        // The window is opened before billing exists, so the later check also proves that an open
        // store adds the Gold tab.
        var window = Open<StoreWindow>();
        Assert.Equal(["Silver", "VIP", "Crates", "Ammo", "Cards"], Tabs());
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Frames(3);
        Assert.Equal(["Gold", "Silver", "VIP", "Crates", "Ammo", "Cards"], Tabs());
        var gold = Kept().hardCurrency;
        window.ShowHard();
        Frames(30, 0.02);
        Press(Card(window, "Box of Gold").GetBelow<PriceButton>()!);
        // The pack holds 600, but a first purchase may bring more, so only the lower bound is
        // checked.
        Assert.True(Kept().hardCurrency >= gold + 600);
        Assert.Equal(Kept().hardCurrency, Profile.HardCurrency);

        // Reads the labels anew at each call, since the tabs change while the window is open.
        IEnumerable<string> Tabs() => window.GetAllBelow<Tab>().Select(tab => tab.Label!.Text);
    }

    /// <summary>A badge for a hidden tab couldn't be cleared.</summary>
    [Theory]
    [InlineData("SoftCurrency", 100, true)]
    [InlineData("HardCurrency", 100, false)]
    [InlineData("Ammo", 9, false)]
    [InlineData("Ammo", 10, true)]
    public void OnlyTabsOfTheStoreHaveNews(string category, int battles, bool isNews)
    {
        // The level is looked up from the same number of battles, so that the player's record
        // doesn't contradict itself.
        Change(
            player => (player.User.totalBattles, player.User.levelId) = (battles, Data.PlayerLevels.GetByBattles(battles)!.UniqueId));
        Fetch();
        Result(Client.GetActivityLogs());
        App.ActivityData.discountActivity =
        [
            new() { category = category, enable = true, discount = 0.7f, startDate = "2020-01-01", endDate = "2099-12-31" },
        ];
        Frames(2);
        // The sale has to apply in every row. Otherwise a missing badge could simply mean that
        // there was no discount.
        Assert.True(Profile.HasDiscountActivity(Enum.Parse<PackItemData.PackCategory>(category)));
        Assert.Equal(isNews, StoreNews.IsOn(Enum.Parse<PackItemData.PackCategory>(category), Profile));
    }

    /// <summary>Cards are wider for larger packs. The largest pack is an exception, since its card is the highest.</summary>
    [Fact]
    public void APackHasNoWiderCardThanAGreaterOne()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var window = Open<StoreWindow>();
        // Both tabs are checked in the same open window, each after its cards have had time to be
        // laid out.
        foreach (var open in new[] { window.ShowHard, window.ShowSoft })
        {
            open();
            Frames(30, 0.02);
            // Cards are sorted by what they bring, the greatest is skipped, and the widths left
            // must already be in descending order. Equal neighbours are allowed: 300, 200, 200
            // passes, while 200, 300 fails.
            var widths = window.GetAllBelow<StoreListItem>().Where(static card => card.ActiveInScene)
                .OrderByDescending(static card => card.Brings).Skip(1).Select(static card => card.Width).ToList();
            // With fewer than three widths the comparison would say little, and an empty list
            // would pass it.
            Assert.True(widths.Count > 2);
            Assert.Equal(widths.OrderDescending(), widths);
        }
    }

    /// <summary>A discounted pack shows the coupon's remaining time, and the purchase uses up the coupon.</summary>
    [Fact]
    public void ACouponsPackTellsOfTheCoupon()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var window = Open<StoreWindow>();
        window.ShowHard();
        Frames(30, 0.02);
        var box = Card(window, "Box of Gold");
        // Exactly one visible chip may show a time, and it must be the coupon's own expiry. The
        // Chest of Gold, which the coupon doesn't reduce, shows none.
        Assert.Equal(Profile.DiscountCoupon!.ExpireTime, Assert.Single(Times(box)));
        Assert.Empty(Times(Card(window, "Chest of Gold")));
        Press(box.GetBelow<PriceButton>()!);
        Frames(3);
        // The same card object is read again, so it must have dropped the chip by itself after the
        // purchase.
        Assert.Empty(Times(box));
        Assert.Equal((UniqueId.Empty, Profile.HardCurrency), (Kept().activeCouponId, Kept().hardCurrency));

        static IEnumerable<DateTime?> Times(StoreListItem card) =>
            card.GetAllBelow<TimeChip>().Where(static chip => chip.ActiveInScene).Select(static chip => chip.Until);
    }

    /// <summary>The daily pack is available again after midnight, also while the menus stay open.</summary>
    [Fact]
    public void TodaysGoldIsSoldOnceADay()
    {
        GameRun.Prepare(Host);
        TrialBilling.Open(Host, () => Server);
        Fetch();
        Result(Client.GetActivityLogs());
        FramesUntil(() => App.Store.CanMakePayments);
        var pack = App.Packs.First(static pack => pack.Category == PackItemData.PackCategory.DailyHardCurrency).CreatePackItem();
        Result(App.Store.Purchase(pack));
        Assert.False(Profile.isPackAvailable(pack, false));
        // Adds just the rest of the server's day: at 18:00 that is six hours, which puts the clock
        // on midnight.
        Time.Offset += App.ServerTime.Date.AddDays(1) - App.ServerTime;
        // The test doesn't fetch again after moving the clock, so the running client has to notice
        // the new day by itself.
        Await(() => Profile.isPackAvailable(pack, false));
    }

    /// <summary>Without real-money payments, the coupon applies to silver.</summary>
    [Fact]
    public void ACouponIsGoodForSomethingWithoutMoney()
    {
        Change(static player => player.User.hardCurrency = 1000);
        Fetch();
        // Sends the wallet's requests for more currency to the store window, which is expected on
        // top after "Get it".
        Host.Get<Wallet>().GetMore = StoreWindow.GetMore;
        Open<CouponsListWindow>();
        Press("Get it");
        var window = Manager.Take<StoreWindow>();
        Assert.True(Manager.IsOnTop(window));
        var (box, silver) = (Card(window, "Box of Silver"), Profile.SoftCurrency);
        // The card shows the reduced and the former price: 270 × 0.7 = 189. Of the 1000 gold, 811
        // must be left after the purchase.
        Assert.True(Says(box, "189") && Says(box, "270"));
        Press(box.GetBelow<PriceButton>()!);
        Assert.Equal((1000 - 189, silver + 8000, UniqueId.Empty), (Profile.HardCurrency, Profile.SoftCurrency, Kept().activeCouponId));
        AssertBothSidesAgree();
    }

    /// <summary>The first purchase doubles the gold, so a smaller pack is enough.</summary>
    [Theory]
    [InlineData(150, "Pouch of Gold")]
    [InlineData(250, "Bag of Gold")]
    public void ThePackThatSufficesIsLit(int missing, string pack)
    {
        TrialBilling.Open(Host, () => Server);
        // The doubling applies only to a player who hasn't paid yet, so the flag is cleared on the
        // server and then fetched.
        Change(static player => player.User.paying = false);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var window = Open<StoreWindow>();
        // The window is already open here, so the request has to find the right card in it and
        // light that one up.
        StoreWindow.GetMore(Store.Currency.Hard, missing);
        Frames(3);
        Assert.Equal(Look.ChosenPlate, Card(window, pack).Style);
    }

    /// <summary>The payment service takes a while to open its own window.</summary>
    [Fact]
    public void TwelveQuickClicksOnAPriceInMoneyAreOneOrder()
    {
        var billing = TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        List<Action<bool>> asked = [];
        // Takes the place of the payment service and only collects the answers. The first order
        // therefore stays open during all twelve clicks.
        billing.Buying = (_, _, answer) => asked.Add(answer);
        var window = Open<StoreWindow>();
        window.ShowHard();
        Frames(30, 0.02);
        // Between clicks the profile is touched, and in rounds 3, 7 and 11 (i % 4 == 3) the silver
        // tab is shown for a frame. The open order must hold back further ones through these
        // refreshes, not just while the button stays as it was clicked.
        for (var i = 0; i < 12; i++)
        {
            Card(window, "Box of Gold").GetBelow<PriceButton>()!.Click();
            Frames(3, 0.02);
            Profile.Touch();
            if (i % 4 == 3)
                window.ShowSoft();
            Frames(1);
            window.ShowHard();
            Frames(1);
        }
        Assert.Single(asked);
        // After the first purchase has ended, another one can begin.
        asked[0](false);
        Frames(5);
        Card(window, "Box of Gold").GetBelow<PriceButton>()!.Click();
        Frames(3);
        Assert.Equal(2, asked.Count);
    }

    /// <summary>The contents can be shown after a purchase with real money, though they were already credited.</summary>
    [Fact]
    public void WhatWasPaidIsShownOnRequest()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        // The window is taken and the gold noted before the purchase, since the credit may arrive
        // before the contents are shown.
        var (gold, window) = (Profile.HardCurrency, Manager.Take<RewardsWindow>());
        App.Store.Buy(
            App.Packs.First(static pack => pack.Name == "Premium Month").CreatePackItem(), Store.Currency.Iap, null, showReward: true);
        FramesUntil(() => Manager.IsOnTop(window));
        Frames(30, 0.02);
        Press("Collect");
        // Both sides have gained 300, not 600: collecting shows the contents and credits nothing
        // again.
        Assert.Equal((gold + 300, gold + 300), (Profile.HardCurrency, Kept().hardCurrency));
    }

    /// <summary>Expensive purchases ask for a confirmation. Cancelling costs nothing, and the button works again.</summary>
    [Fact]
    public void DearThingsAreAskedFor()
    {
        // The clerk brings the confirmation. Without one, the same crate is bought at the first
        // press.
        Host.Put<Store.IClerk>(new StoreClerk());
        var gold = Kept().hardCurrency;
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        var buy = Card(window, "Silver Crate").GetBelow<PriceButton>()!;
        Press(buy);
        // The button waits for as long as the question is open, which keeps the purchase tied to
        // the answer.
        Assert.True(buy.IsWaiting);
        Press("Cancel");
        Assert.Equal((false, gold), (buy.IsWaiting, Kept().hardCurrency));
        Press(buy);
        Frames(30, 0.02);
        // Closing the question with Escape has to count as a refusal, just like the Cancel button.
        Manager.Escape();
        Frames(30, 0.02);
        Assert.Equal((false, gold), (buy.IsWaiting, Kept().hardCurrency));
        Press(buy);
        // The last pop-up in the scene is the question just asked, and its button in the premium
        // style is the one that agrees.
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(button => button.Style == Look.Premium));
        FramesUntil(() => !buy.IsWaiting);
        // The button was pressed three times, but only the confirmed press may cost anything.
        Assert.InRange(Kept().hardCurrency, gold - 39, gold - 38);
        Assert.True(Manager.Take<ChestOpeningView>().ActiveInScene);
    }

    /// <summary>Several crates are paid together and opened one after the other. The client and the server agree on the contents, and a
    /// refused purchase doesn't count towards the limit.</summary>
    [Theory]
    [InlineData(5, 3)]
    [InlineData(1, 0)]
    public void SeveralCratesCanBeBoughtAtOnce(int allowedAWeek, int bought)
    {
        var pack = App.Packs.First(static pack => pack.Name == "Bronze Crate");
        // Client and server hold their own copies of the pack, so both get the same limits. In the
        // second row three crates are asked for where one a week is allowed: the whole purchase is
        // refused, and not even one crate is delivered.
        var rule = Server.Data.Packs[pack.UniqueId];
        (pack.PerPurchaseLimit, pack.CycleLimit) = (rule.PerPurchaseLimit, rule.CycleLimit) = (5, allowedAWeek);
        Host.Put<Store.IClerk>(new StoreClerk());
        var (gold, cards) = (Kept().hardCurrency, Kept().cardCollection!.Values.Sum());
        var told = ListenToReports();
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        // Pressing the card instead of its price button opens the crate's window, where the count
        // can be chosen.
        Press(Card(store, "Bronze Crate"));
        // The count starts at one, so two presses make three.
        Press("+");
        Press("+");
        Press("Buy");
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(button => button.Style == Look.Premium));
        var view = Manager.Take<ChestOpeningView>();
        // The button is hidden until a crate has been opened, so inactive widgets must be searched
        // as well.
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        // One round for each crate paid for. After a refusal the loop doesn't run, as no crate is
        // expected to open.
        for (var seen = 0; seen < bought; seen++)
        {
            FramesUntil(() => goOn.ActiveInScene);
            Assert.True(Manager.IsOnTop(view));
            Press(goOn);
        }
        Settle();
        Fetch();
        var kept = Kept();
        // Some crates contain a little gold.
        Assert.InRange(kept.hardCurrency, gold - (bought * 15), gold - (bought * 12));
        Assert.Equal(cards + (bought * 3), kept.cardCollection!.Values.Sum());
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
        // A pack that was never bought may have no state at all, which counts as zero purchases in
        // this cycle.
        Assert.Equal(bought, kept.packsStates!.GetValueOrDefault(pack.UniqueId)?.cycleCount ?? 0);
        // Three crates make a single report of 3 × 3 = 9 cards, together with the silver balance
        // the server kept. A refused purchase makes none.
        Assert.Equal(bought > 0 ? [(bought * 3, kept.softCurrency)] : [], told);
    }

    /// <summary>The crate's window would hide the pack's other contents.</summary>
    [Fact]
    public void APackWithMoreThanCratesIsNotShownAsOne()
    {
        // Looks for a pack that holds at least one crate and at least one thing of another kind.
        var pack =
            App.Packs.First(
                static pack => pack.ClaimablesFactories.OfType<ChestFactoryData>().Any()
                    && pack.ClaimablesFactories.Exists(static thing => thing is not ChestFactoryData));
        ChestRewardsPopUp.Open((PackItemData.Item)pack.CreatePackItem());
        // Open must decline such a pack, so no further window is counted.
        Assert.Equal(1, Manager.Count);
    }

    /// <summary>The crates are opened one by one, but their contents are credited at once, and only once.</summary>
    [Fact]
    public void APackMayHoldSeveralCrates()
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        var pack = App.Packs.First(static pack => pack.Name == "Gold Crate");
        var rule = Server.Data.Packs[pack.UniqueId];
        // Listing the contents twice turns the pack into two Gold Crates. The client's copy must
        // follow, since it shows and opens what the server credits.
        rule.ClaimablesFactories = [.. rule.ClaimablesFactories, .. rule.ClaimablesFactories];
        pack.ClaimablesFactories = [.. pack.ClaimablesFactories, .. pack.ClaimablesFactories];
        var told = ListenToReports();
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        Press(Card(store, "Gold Crate"));
        Press("Buy");
        Press(Host.Scenes.FindAll<PopUpBuilder>()[^1].GetAllBelow<Button>().First(button => button.Style == Look.Premium));
        // The report is the sign that the contents were credited, so the balances are read only
        // after it.
        FramesUntil(() => told.Count > 0);
        Settle();
        Frames(30, 0.02);
        var kept = Kept();
        // Both crates are reported in one entry with twice the cards of a single crate. Two
        // entries, or one with a single crate's cards, would fail.
        Assert.Equal([(2 * App.Chests.First(static crate => crate.Name == "Gold Crate").NCards, kept.softCurrency)], told);
        // Whatever its name suggests, this pop-up is what presents the crates of the pack here.
        Assert.True(Manager.IsOnTop(Manager.Take<ClanWarClaimRewardPopUp>()));
        // The purchase's window has closed, so the pack can't be bought again by accident.
        Assert.False(Manager.Take<ChestRewardsPopUp>().ActiveInScene);
        // The balances in kept were read before this press and must still hold after it, so
        // opening a crate credits nothing more.
        Press("Open");
        Assert.Equal((kept.softCurrency, kept.hardCurrency), (Profile.SoftCurrency, Profile.HardCurrency));
    }

    /// <summary>
    /// DiscountItem joins the cheaper copy with the pack it replaces. The button in the crate's
    /// window must carry the gold price of both, so the player sees what is saved.
    /// </summary>
    [Fact]
    public void ACheaperCrateTellsItsFormerPriceInItsWindow()
    {
        var (crate, copy) = (Find("Gold Crate"), Find("Gold Crate Sale"));
        ChestRewardsPopUp.Open(new PackItemData.DiscountItem(copy, crate.CreatePackItem(), isVipDiscount: false));
        Frames(5);
        var buy = Manager.Take<ChestRewardsPopUp>().GetBelow<PriceButton>()!;
        Assert.All([copy, crate], pack => Assert.True(Says(buy, $"{pack.BaseStoreInfo.HardCurrency.Value}")));

        static PackItemData Find(string name) => App.Packs.First(pack => pack.Name == name);
    }

    /// <summary>A crate's card leads to its possible contents. During an activity each crate brings a second one, in the client and on the
    /// server.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnActivityGivesEachCrateASecondOne(bool isFetchedMeanwhile)
    {
        Host.Put<Store.IClerk>(new StoreClerk());
        // One object is written to both places in the server's configuration, and the client then
        // receives the same values through InjectMetagame. If one side missed it, only that side
        // would double the crate.
        Server.Configuration.Activities.doubleActivity = Server.Configuration.Values.activity!.doubleActivity = new()
        {
            chest = true, chestStartDate = "2020-01-01", chestEndDate = "2099-01-01", chestPayerType = "ALL",
        };
        App.InjectMetagame(Server.Configuration.Values);
        Fetch();
        Result(Client.GetActivityLogs());
        Assert.True(App.ActivityData.IsDoubleActivity(DoubleActivityType.Chest));
        Result(Client.SyncActivityLogs(null));
        var cards = Kept().cardCollection!.Values.Sum();
        var store = Open<StoreWindow>();
        store.ShowChests();
        Frames(30, 0.02);
        Press(Card(store, "Bronze Crate"));
        var window = Manager.Take<ChestRewardsPopUp>();
        Assert.True(Manager.IsOnTop(window));
        // A single Bronze Crate is bought without a question, although a clerk is installed; three
        // of them at once do ask.
        Press("Buy");
        var (view, offer) = (Manager.Take<ChestOpeningView>(), Manager.Take<FreeChestPopUp>());
        var goOn = view.GetAllBelow<Button>(inactive: true).First(button => button.TakesEnter);
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
        // The second crate is offered only after the first has been opened and dismissed.
        Assert.True(Manager.IsOnTop(offer));
        // A Fetch between the two crates renews the client's data, and the offer must still lead
        // to the second crate.
        if (isFetchedMeanwhile)
            Fetch();
        Press("Open");
        FramesUntil(() => goOn.ActiveInScene);
        Press(goOn);
        Assert.True(Manager.IsOnTop(store));
        var kept = Kept();
        // Each Bronze Crate holds 3 cards, so the purchased one and the second one make 6.
        Assert.Equal(cards + 6, kept.cardCollection!.Values.Sum());
        Assert.Equal((kept.softCurrency, kept.hardCurrency, kept.energy), (Profile.SoftCurrency, Profile.HardCurrency, Profile.Energy));
        // The client's inventory must hold as many cards as the server's collection. This would
        // reveal a crate credited twice or lost on one side, which equal balances alone wouldn't.
        Assert.Equal(kept.cardCollection!.Values.Sum(), Profile.Inventory.OfType<PowerUpCardData.Item>().Sum(Profile.Inventory.GetAmount));
    }

    /// <summary>For each analytics event about opened crates: the number of cards in them, and the silver reported before it.</summary>
    private List<(int Cards, int Silver)> ListenToReports()
    {
        List<(int, int)> told = [];
        var silver = 0;
        // The silver balance is reported in an event of its own before the crate is, so the last
        // one seen is kept and stored with the next OpenChest entry.
        Host.Get<Analytics.Reports>().Reported += (name, values) =>
        {
            // The cards arrive as one string, joined by '-', each ending in '_' and its amount.
            // "a_2-b_1" is split into two parts, and the numbers after the last '_' add up to 3.
            if (name == "SoftCurrencyVar" && values is ["ChestReward", _, int balance])
                silver = balance;
            else if (name == "OpenChest")
                told.Add(
                    (((string)values[3]!).Split('-')
                        .Sum(static card => int.Parse(card[(card.LastIndexOf('_') + 1)..], CultureInfo.InvariantCulture)), silver));
        };
        return told;
    }

    /// <summary>The daily pack is sold only if the server has chosen one.</summary>
    [Fact]
    public void TheServerNamesTheGoldOfTheDay()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Result(Client.GetActivityLogs());
        Assert.Contains("Daily Gold", GoldPacks());
        // Clears the server's choice in the client's data only. Having the logs but no chosen pack
        // must hide the offer just as having no logs does.
        Profile.ActivityLogs!.dailyHardPackState!.packId = default;
        Assert.DoesNotContain("Daily Gold", GoldPacks());
        Profile.ActivityLogs = null;
        Assert.DoesNotContain("Daily Gold", GoldPacks());

        // Asks for the store's list directly, so no window has to be open or redrawn between the
        // checks.
        static IEnumerable<string> GoldPacks() => StoreWindow.GetPacks(
            PackItemData.PackCategory.HardCurrency, PackItemData.PackCategory.DailyHardCurrency).Select(pack => pack.Data.Name);
    }

    /// <summary>
    /// The state is applied straight to the battle pack manager before the store is opened. Without
    /// points the tab stays unmarked; a million points are enough for something to open.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1_000_000, true)]
    public void TheCratesTabTellsOfABattlePackThatCanBeOpened(int points, bool isTold)
    {
        BattlePackManager.Instance!.Apply(new() { level = 2, pointsAccumulated = points });
        Assert.Equal(isTold, IsMarked(Open<StoreWindow>(), "Crates"));
    }

    /// <summary>New kinds of ammo are marked until the player has left their tab, also after a restart.</summary>
    [Fact]
    public void NewShellsAreMarkedUntilTheyWereSeen()
    {
        var shells = GameData.Current.Ammo.First(ammo => !ammo.Standard);
        // The field is private, so reflection is needed to give these shells a version high enough
        // to count as new.
        typeof(AmmoData).GetField("_addVersion", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(shells, "999.0.0");
        var window = Open<StoreWindow>();
        Assert.True(IsMarked(window, "Ammo"));
        window.ShowAmmo();
        Frames(30, 0.02);
        // Only the shells changed above may carry the ribbon; a second one would fail.
        Assert.Single(window.GetAllBelow<Ribbon>(), static ribbon => ribbon is { ActiveInScene: true, Text: "New" });
        // Going to another tab is what counts as having seen the shells. Both the badge and the
        // store's own answer must then be clear.
        window.ShowChests();
        Frames(30, 0.02);
        Assert.False(IsMarked(window, "Ammo") || StoreWindow.ExistAmmoNewAdd());
    }

    /// <summary>A crate's tokens are shown while the shop that takes them is open.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACratesCardTellsOfItsTokens(bool isShopOpen)
    {
        var token = App.TankTokenDatas.First(static token => token is IntegralTokenData);
        // The amount of 37 is put in by the test, so the label can be searched for as an exact
        // text.
        App.Chests.First(static crate => crate.Name == "Gold Crate").Tokens = [new() { id = token.UniqueId, amount = 37 }];
        // Installed before the window opens, because the card asks this manager whether the token
        // shop is open.
        Host.Put<IIntegralShopManager>(new TokenShop(isShopOpen));
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        Assert.Equal(isShopOpen, Says(Card(window, "Gold Crate"), "37") && Says(Card(window, "Gold Crate"), token.Title));
    }

    /// <summary>Crates that are sold out for the week move to the end.</summary>
    [Fact]
    public void ACrateThatIsSoldOutMakesRoom()
    {
        var window = Open<StoreWindow>();
        window.ShowChests();
        Frames(30, 0.02);
        var greatest = Shown()[0];
        Assert.Equal("Diamond Crate", greatest);
        // Records a purchase in the client's profile only. No server is asked, as just the order
        // of the cards is tested.
        Profile.updatePacksStates(App.Packs.First(pack => pack.Name == greatest).CreatePackItem());
        Frames(3);
        // The next crate moves up to the first place, and the sold-out one stays visible as the
        // last.
        Assert.Equal("Platinum Crate", Shown()[0]);
        Assert.Equal(greatest, Shown()[^1]);

        // Lists the visible cards in the order of the window and is evaluated anew at each call.
        List<string> Shown() =>
            [.. window.GetAllBelow<StoreListItem>().Where(static card => card.ActiveInScene)
                .Select(static card => card.Item.OriginalTitle)];
    }

    /// <summary>The first purchase doubles the gold: the card shows both amounts, and the tokens that come with it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AGoldPacksCardTellsAllThatItBrings(bool hasPaid)
    {
        Host.Put<IIntegralShopManager>(new TokenShop(isOpen: true));
        TrialBilling.Open(Host, () => Server);
        // Whether the player has paid before decides if this purchase counts as the first one.
        Change(player => player.User.paying = hasPaid);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var window = Open<StoreWindow>();
        window.ShowHard();
        Frames(60, 0.02);
        var card = Card(window, "Box of Gold");
        // The plain 600 is shown in both cases and 1,200 (2 × 600) only before the first payment.
        // The +77 comes from TokenShop, because this pack is paid in real money.
        Assert.Equal((true, !hasPaid, true), (Says(card, "600"), Says(card, "1,200"), Says(card, "+77")));
    }

    /// <summary>Season coins come with payments in real money only, so a pack that is sold for gold promises none.</summary>
    [Fact]
    public void SilverForGoldPromisesNoSeasonCoins()
    {
        Host.Put<IIntegralShopManager>(new TokenShop(isOpen: true));
        var window = Open<StoreWindow>();
        window.ShowSoft();
        Frames(30, 0.02);
        // The whole window is searched, not one card, so a promise on any visible card fails the
        // test.
        Assert.False(Says(window, "+77"));
    }

    /// <summary>In a sale the card and the window of a pack tell the discount, and both sides take the reduced price.</summary>
    [Fact]
    public void AReducedPackTellsWhatIsSaved()
    {
        // Changes the Ammo sale that the configuration already holds. The factor 0.7 is the share
        // still paid, so the card says −30%.
        var sale = Server.Configuration.Values.activity!.discountActivity!.Find(static sale => sale.category == "Ammo")!;
        (sale.startDate, sale.endDate, sale.discount) = ("2020-01-01", "2099-01-01", 0.7f);
        // The server keeps its activities in a second place, which must use the same list for its
        // price to match the client's.
        Server.Configuration.Activities.discountActivity = Server.Configuration.Values.activity.discountActivity;
        App.InjectMetagame(Server.Configuration.Values);
        // Without shells in stock there is room for both purchases below; a full stock would have
        // them refused.
        Change(static player => player.Ammo.Clear());
        Fetch();
        Result(Client.GetActivityLogs());
        var window = Open<StoreWindow>();
        window.ShowAmmo();
        Frames(30, 0.02);
        var card = window.GetAllBelow<StoreListItem>().First(static card => card.ActiveInScene);
        var silver = Kept().softCurrency;
        // 28 is the former price. 28 × 0.7 = 19.6 is rounded up, so 20 silver are taken.
        Assert.True(Says(card, "−30%") && Says(card, "28"));
        Press(card.GetBelow<PriceButton>()!);
        Assert.Equal(silver - 20, Kept().softCurrency);
        AssertBothSidesAgree();
        // The doubling starts after the first purchase, so the second one shows that the sale
        // keeps its price while another activity runs.
        DoubleShells();
        BuyAmmoPopup.Open(card.Item.Data.ClaimablesFactories.OfType<AmmoFactoryData>().First().Ammo!);
        Frames(30, 0.02);
        var popup = Manager.Take<BuyAmmoPopup>();
        Assert.True(Says(popup, "−30%"));
        Press(popup.GetAllBelow<PriceButton>().Single());
        // The second purchase costs 20 again, which makes 40 in all.
        Assert.Equal(silver - 40, Kept().softCurrency);
        AssertBothSidesAgree();
    }

    /// <summary>An activity that doubles shells needs room for both halves; else the player would pay the full price for a part.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ShellsWithoutRoomCostNothing(bool isDoubled)
    {
        if (isDoubled)
            DoubleShells();
        var window = Open<StoreWindow>();
        window.ShowAmmo();
        Frames(30, 0.02);
        var card = window.GetAllBelow<StoreListItem>().First(static card => card.ActiveInScene);
        var pack = card.Item.Data.ClaimablesFactories.OfType<AmmoFactoryData>().First();
        // Without doubling the stock is full. With it there is room for exactly one pack: if the
        // limit is 100 and a pack holds 10, the player has 90, while the doubled pack would need
        // room for 20.
        var (shells, held) = (pack.Ammo!, pack.Ammo!.Limit - (isDoubled ? pack.Amount : 0));
        // Plenty of silver and gold is given, so that lack of room is the only reason left for a
        // refusal.
        Change(player => (player.User.softCurrency, player.User.hardCurrency, player.Ammo[shells.UniqueId]) = (90000, 900, held));
        Fetch();
        Result(Client.GetActivityLogs());
        Frames(3);
        Press(card.GetBelow<PriceButton>()!);
        Assert.Equal("There’s no room for more of these.", Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>()?.Text);
        Assert.Equal((90000, 900, held), (Kept().softCurrency, Kept().hardCurrency, Kept().ammoCollection![shells.UniqueId]));
        // The purchase is also sent past the window, straight to the server, which must refuse it
        // by its own check.
        Assert.Null(Result(Client.BuyPack(card.Item.UniqueId, App.Store.GetSellingCurrency(card.Item))));
    }

    /// <summary>A pack with a coupon shows the old price, too.</summary>
    [Fact]
    public void AReducedPackTellsBothPrices()
    {
        var coupon = App.IapDiscountCoupons.OfType<PackCouponData>().First();
        // The map's key is the pack at full price and its value the reduced one. They get two
        // prices that can't be mistaken for each other.
        var (full, reduced) = (App.Packs[coupon.CouponerizingMap[0].key], App.Packs[coupon.CouponerizingMap[0].value]);
        (full.BaseStoreInfo, reduced.BaseStoreInfo) =
            (new(null, 321, null, null, TimeSpan.Zero), new(null, 123, null, null, TimeSpan.Zero));
        (Profile.VipEndingDate, Profile.DiscountCoupon) = (App.ServerTime.AddDays(1), coupon.CreateItem());
        var card = new StoreListItem();
        // Says counts only labels that are active in the scene, so the lone card has to be put
        // into a canvas first.
        Host.Scenes.Current.Add(new Canvas { Children = [card] });
        card.Show(full.CreatePackItem(), Profile);
        Assert.True(Says(card, "321") && Says(card, "123"));
    }

    /// <summary>The list of prices works with any number of subscriptions.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void FewSubscriptionsAreEnough(int count)
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        // Leaves the first packs, as many as count says, for sale and takes the price from the
        // rest, so that they can no longer be offered.
        foreach (var pack in App.Packs.Where(static pack => pack.Category == PackItemData.PackCategory.Subscription).Skip(count))
            pack.BaseStoreInfo = default;
        var window = Open<StoreWindow>();
        window.ShowSubscriptions();
        Frames(30, 0.02);
        Assert.Equal(count > 0, window.GetAllBelow<Tab>().Exists(static tab => tab.Label!.Text == "VIP"));
        // Splitting at "Premium" gives one part more than there are occurrences: a text that names
        // it twice yields 3 parts and counts 2. The terms may be hidden when nothing is sold,
        // hence inactive.
        Assert.Equal(count, window.GetAllBelow<VipTerms>(inactive: true)[0].GetAllBelow<Label>()
            .Sum(static label => label.Text.Split("Premium").Length - 1));
    }

    /// <summary>The store is transparent, but hides the windows below it.</summary>
    [Fact]
    public void ItHidesTheWindowsBelow()
    {
        var below = Open<CouponsWindow>();
        var store = Open<StoreWindow>();
        // Covers counts what hides a window. The store adds one to the window below it, while the
        // alert opened next adds nothing to either.
        Assert.Equal((1, 0), (below.Placement.Covers, store.Placement.Covers));
        Open<AlertPopupWindow>();
        Assert.Equal((1, 0), (below.Placement.Covers, store.Placement.Covers));
        // The first Back closes the alert and the second the store. Only then may the lower window
        // be uncovered.
        Manager.Back();
        Frames(30, 0.02);
        Manager.Back();
        Frames(30, 0.02);
        Assert.Equal(0, below.Placement.Covers);
    }

    /// <summary>The payment service sells no subscription twice, so the card shows that the player has it.</summary>
    [Fact]
    public void ARunningSubscriptionIsNotSoldAgain()
    {
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        var window = Open<StoreWindow>();
        window.ShowSubscriptions();
        Frames(30, 0.02);
        Press(Card(window, "Premium Month").GetBelow<PriceButton>()!);
        Frames(30, 0.02);
        // The button is disabled and carries a note, so the player can see why it can't be
        // pressed.
        Assert.Equal(
            (false, "Yours"),
            (Card(window, "Premium Month").GetBelow<PriceButton>()!.Interactable, Card(window, "Premium Month")
                .GetBelow<PriceButton>()!.Note));
        // Only the running subscription is blocked; another one can still be bought.
        Assert.True(Card(window, "Premium Season").GetBelow<PriceButton>()!.Interactable);
    }

    /// <summary>Players who have never had VIP see the gift for the first time; prices of subscriptions are shown only where these are
    /// sold.</summary>
    [Fact]
    public void TheVipTabTellsWhatComesWithVip()
    {
        App.InjectMetagame(Server.Configuration.Values);
        // No end date at all means that the player never had VIP. No battles and the first level
        // keep modes locked, so that the promise to unlock them has something to tell.
        Change(static player => (player.User.vipEndingDate, player.User.totalBattles, player.User.levelId) =
            (null, 0, player.Data.PlayerLevels[0].UniqueId));
        Fetch();
        var window = Open<StoreWindow>();
        window.ShowSubscriptions();
        Frames(30, 0.02);
        // Searched with inactive widgets and kept for the whole test, since the terms are hidden
        // and shown again below.
        var terms = window.GetAllBelow<VipTerms>(inactive: true)[0];
        Assert.True(Says(window, "+300") && Says(window, "VIP points") && Says(terms, "1 × Gold Crate"));
        Assert.True(Says(window, "modes unlocked at once"));
        // Without payments no subscription is sold, so the terms that belong to one must not
        // appear.
        Assert.False(Says(terms, "Privacy"));
        // An end date in the past marks a player who has had VIP before. With the gift gone and no
        // prices to show, nothing is left for the terms.
        Change(player => player.User.vipEndingDate = player.Now.AddDays(-3));
        Fetch();
        Frames(3);
        Assert.False(terms.Active);
        // Once payments work, the same widget returns with the prices, but still without the gift.
        TrialBilling.Open(Host, () => Server);
        Fetch();
        FramesUntil(() => App.Store.CanMakePayments);
        Frames(3);
        Assert.True(terms.GetAllBelow<Label>()
            .Exists(static label => label.ActiveInScene && label.Text.Contains("Week", StringComparison.Ordinal)));
        Assert.False(Says(terms, "1 × Gold Crate"));
    }

    /// <summary>The server refuses to sell packs with contents of an unknown kind, instead of taking money for nothing.</summary>
    [Fact]
    public void NobodyPaysForWhatNobodyKnows()
    {
        var pack = App.Packs.First(static pack => pack.Name == "1 Day of VIP");
        var before = Kept();
        var had = (before.hardCurrency, before.vipEndingDate);
        // Only the server's copy gets the unknown content, and the request goes to the server
        // directly, so the client's view of the pack plays no part.
        Server.Data.Packs[pack.UniqueId].ClaimablesFactories.Add(new Riddle());
        Assert.Null(Result(Client.BuyPack(pack.UniqueId, Store.Currency.Hard)));
        // Gold and VIP time must both be as before; a change in either would mean that the
        // purchase was carried out in part.
        Assert.Equal(had, (Kept().hardCurrency, Kept().vipEndingDate));
    }

    /// <summary>
    /// Makes shells double for a span of years around the present, on the server and in the client
    /// alike. It replaces the whole doubleActivity object, so doublings set before are lost.
    /// </summary>
    private void DoubleShells()
    {
        Server.Configuration.Activities.doubleActivity = Server.Configuration.Values.activity!.doubleActivity = new()
        {
            ammo = true, ammoStartDate = "2020-01-01", ammoEndDate = "2099-01-01", ammoPayerType = "ALL",
        };
        App.InjectMetagame(Server.Configuration.Values);
    }

    /// <summary>
    /// Tabs are found by their label; First throws if the tab is hidden, so this can't report a
    /// missing tab as unmarked.
    /// </summary>
    private static bool IsMarked(StoreWindow window, string tab) =>
        window.GetAllBelow<Tab>().First(button => button.Label!.Text == tab).Badge.IsOn;

    /// <summary>
    /// The whole text of a visible label must match, so "28" isn't found in "280", and hidden
    /// labels don't count.
    /// </summary>
    private static bool Says(Widget part, string text) =>
        part.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == text);

    /// <summary>
    /// First throws when no card has the title, so a missing card fails at this point and not in a
    /// later check.
    /// </summary>
    private static StoreListItem Card(StoreWindow window, string title) =>
        window.GetAllBelow<StoreListItem>().First(card => card.Item.OriginalTitle == title);

    /// <summary>
    /// A kind of content made up for this file, which the server therefore can't know. It returns
    /// itself as claimable, so the pack doesn't merely look empty.
    /// </summary>
    private sealed class Riddle : ClaimableFactoryData, Store.IClaimable
    {
        public override IEnumerable<Store.IClaimable> GetClaimables() => [this];
    }

    /// <summary>
    /// Stands for the shop that takes the tokens, with one switch that decides both whether it is
    /// open and whether prices bring coins.
    /// </summary>
    private sealed class TokenShop(bool isOpen) : IIntegralShopManager
    {
        public bool IsUnlcokActive => isOpen;

        /// <summary>
        /// Only a price with an IapId brings coins, and only while the shop is open. The cards show
        /// the result as "+77", and a price in gold alone gives 0.
        /// </summary>
        public int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info) => isOpen && info.IapId != null ? 77 : 0;
    }
}
