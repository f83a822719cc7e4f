using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>The season's shop, which takes coins, and the shop for power-up cards.</summary>
public sealed class SeasonShopTests : WindowTest
{
    private readonly UniqueId _coin = Data.Tokens.OfType<IntegralTokenData>().Single().UniqueId;

    private static IntegralShopManager Season => IntegralShopManager.Instance!;

    [Fact]
    public void CoinsBuyUntilTheSeasonEndsAndThenTheyAreGone()
    {
        BeginSeason(coins: 200);
        IntegralShopWindow.Open();
        Frames(60, 0.02);
        var window = Manager.Take<IntegralShopWindow>();
        // The expiry of unused coins is announced from the first day.
        Assert.Contains(
            window.GetAllBelow<Label>(),
            static label => label.ActiveInScene && label.Text.EndsWith("Leftovers expire with the season.", StringComparison.Ordinal));
        var anchor = window.GetAllBelow<IntegralStoreItem>()[1];
        Press(anchor.GetBelow<PriceButton>()!);
        Assert.Equal((120, 120), (Kept().tokenCollection![_coin], Season.CurrentAmount));
        Press(Manager.Take<RewardsWindow>().GetBelow<MainButton>()!);
        Frames(60, 0.02);
        // With too few coins, the button leads to the ways of getting more.
        Press(window.GetAllBelow<IntegralStoreItem>()[0].GetBelow<PriceButton>()!);
        Assert.True(Manager.IsOnTop(Manager.Take<ObtainTokenItemWaysPopup>()));
        Assert.Equal(120, Kept().tokenCollection![_coin]);
        Manager.Back();
        Frames(60, 0.02);

        Time.Offset += Season.EndTime - Server.Now + TimeSpan.FromSeconds(1);
        Await(() => !Manager.IsOpen(nameof(IntegralShopWindow)) && !Profile.Inventory.OfType<IntegralTokenData.Item>().Any());
        Assert.Equal(
            (0, 0, false), (Profile.Inventory.OfType<IntegralTokenData.Item>().Count(), Season.CurrentAmount, Season.IsUnlcokActive));
        Assert.False(Kept().tokenCollection!.ContainsKey(_coin));
    }

    /// <summary>Free fuel is the cheapest item, and sold three times.</summary>
    [Fact]
    public void TheShopHasNoNewsWhenWhatThePlayerCanAffordIsSoldOut()
    {
        BeginSeason(coins: 200);
        Assert.True(Season.HasCanBuyIntegralShopPack);
        var cheapest = Season.AllPacks.MinBy(static pack => pack.Value.costTokenNum).Key;
        Change(player => player.SeasonShop.Buy(cheapest, 3));
        Fetch();
        Season.Sync(force: true);
        Await(static () => Season.PurchasedPacks.Count > 0);
        Assert.Equal((50, false), (Season.CurrentAmount, Season.HasCanBuyIntegralShopPack));
    }

    /// <summary>The season ends at midnight UTC before February 18. The date is shown in the player's time zone, so that the shop is open
    /// all of that day.</summary>
    [Theory]
    [InlineData(0, "February 17")]
    [InlineData(9, "February 18")]
    [InlineData(-5, "February 17")]
    public void TheDayOnWhichItClosesIsTheLastOneOnWhichItIsOpen(int hoursAhead, string day)
    {
        Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(hoursAhead), "His", "His");
        BeginSeason(coins: 1);
        Assert.Equal(new(2026, 2, 18, 0, 0, 0, DateTimeKind.Utc), Season.EndTime);
        var window = Open<ObtainTokenItemWaysPopup>();
        Assert.Contains(window.GetAllBelow<Label>(), label => label.Text == $"The season shop closes on {day}.");
        Assert.Contains(window.GetAllBelow<Label>(), static label => label.Text == "season coin");
    }

    /// <summary>Coins that were won after the last fetch of the profile can be spent, too.</summary>
    [Fact]
    public void CoinsWonLaterPayToo()
    {
        BeginSeason(coins: 40);
        Change(player => player.AddTokens(_coin, 50));
        RewardsWindow.Open(new Email.Annex { tokens = [new() { id = _coin, amount = 50 }] });
        Frames(30, 0.02);
        Press("Collect");
        IntegralShopWindow.Open();
        Frames(60, 0.02);
        Press(Manager.Take<IntegralShopWindow>().GetAllBelow<IntegralStoreItem>()[1].GetBelow<PriceButton>()!);
        Assert.Equal(10, Season.CurrentAmount);
        Press("Collect");
        AssertBothSidesAgree();
    }

    /// <summary>The tab of the missions that pay in coins shows the player's coins.</summary>
    [Fact]
    public void CoinsOfAMissionAreCountedBesideIt()
    {
        BeginSeason(coins: 40);
        Change(static player =>
        {
            for (var i = 0; i < 4; i++)
                player.Credit(new() { Mode = player.Data.Modes[0], win = true }, Player.Wage.WithoutResult);
        });
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        Await(() => manager.DailyMissions?.Items.Any(static item => item.Data.IsEvent && item.CanCollect()) == true);
        var window = Open<MissionsWindow>();
        var tabs = window.GetBelow<TabBar>()!;
        tabs.Open = 1;
        Frames(3);
        var coins = tabs.Tabs[1].GetBelow<Amount>()!;
        Assert.Equal(40, coins.Value);
        Press("Collect");
        Await(() => coins.Value == 45);
        AssertBothSidesAgree();
    }

    [Fact]
    public void TheWayToMoreCoinsLeadsToTheMissionsThatPayThem()
    {
        BeginSeason(coins: 40);
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        Await(() => manager.DailyMissions?.Items.Any(static item => item.Data.IsEvent) == true);
        Press(Open<ObtainTokenItemWaysPopup>().GetAllBelow<ObtainTokenItemItem>()[0]);
        var window = Manager.Take<MissionsWindow>();
        Assert.Equal((true, 1), (Manager.IsOnTop(window), window.GetBelow<TabBar>()!.Open));
    }

    /// <summary>The shop stays open for two days after the last missions that pay in coins.</summary>
    [Fact]
    public void MissionsArePromisedAsLongAsTheyPayCoins()
    {
        BeginSeason(coins: 40);
        Time.Offset += TimeSpan.FromDays(14);
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        Await(() => manager.DailyMissions?.Items.Any(static item => item.Data.IsEvent) == false);
        Assert.True(Season.IsUnlcokActive);
        Assert.DoesNotContain(Open<ObtainTokenItemWaysPopup>().GetAllBelow<Label>(), static label => label.Text == "Missions");
    }

    /// <summary>The orders promise the coins that the player can still get. Those behind a purchase count once he has made it.</summary>
    [Theory]
    [InlineData(false, false, 110)]
    [InlineData(true, false, 150)]
    [InlineData(true, true, 230)]
    public void TheOrdersPromiseTheCoinsThatThePlayerCanGet(bool hasSecondRow, bool hasGear, int coins)
    {
        BeginSeason(coins: 0);
        Change(player =>
        {
            var merit = player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_1)!;
            (merit.hasExtraRewards, merit.hasExtraGear, merit.totalScores, merit.receivedRewards) = (hasSecondRow, hasGear, 70, [70]);
        });
        Result(Client.GetMilitaryMerit(Activity.MilitaryMeritCategory_1));
        var notes = Open<ObtainTokenItemWaysPopup>().GetAllBelow<Label>().Select(static label => label.Text);
        Assert.Contains($"{coins} on the way up", notes);
    }

    /// <summary>The loadout shows how long the coins' shop is open, also without any coins.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(40)]
    public void TheLoadoutTellsHowLongCoinsAreWorthSomething(int coins)
    {
        BeginSeason(coins);
        Host.Put<IIntegralShopManager>(Season);
        var window = Open(Manager.Inventory);
        Press("Ammo");
        Press(IntegralShopManager.Coin!.Title);
        Assert.Equal(2, window.GetAllBelow<TimeChip>().Count(static chip => chip.ActiveInScene && chip.Until == Season.EndTime));
    }

    /// <summary>Missions for coins are hidden until the player's level unlocks the shop. Their progress counts all the same.</summary>
    [Fact]
    public void CoinsArePromisedOnceTheirShopIsOpen()
    {
        var level = App.PlayerLevels.Get(Server.Configuration.Values.tokenShop!.levelUnlocked)!;
        BeginSeason(coins: 0);
        Change(player => (player.User.levelId, player.User.totalBattles) =
                (App.PlayerLevels[App.PlayerLevels.IndexOf(level) - 1].UniqueId, level.BattlesNeeded - 1));
        Fetch();
        var manager = MissionsManager.Instance!;
        manager.UpdateMission();
        Await(() => manager.DailyMissions?.Items.Any(static item => item.Data.IsEvent) == true);
        var tabs = Open<MissionsWindow>().GetBelow<TabBar>()!;
        Assert.False(tabs.Tabs[1].Active);
        Change(player => (player.User.levelId, player.User.totalBattles) = (level.UniqueId, level.BattlesNeeded));
        Fetch();
        Frames(3);
        Assert.True(tabs.Tabs[1].Active);
    }

    /// <summary>A purchase with real money announces its coins, and brings them in the client and on the server.</summary>
    [Fact]
    public void APaymentBringsCoins()
    {
        BeginSeason(coins: 0);
        TrialBilling.Open(Host, () => Server);
        Fetch();
        Await(static () => App.Store.CanMakePayments);
        Host.Put<IIntegralShopManager>(Season);
        var gold = App.Packs.First(static pack => pack.Name == "Gold 2").CreatePackItem();
        Assert.Equal(50, Season.StoreBuyableInfoGetIntegralNumber(gold.BaseStoreInfo));
        Result(App.Store.Purchase(gold));
        Settle();
        Assert.Equal((50, 50), (Kept().tokenCollection![_coin], Season.CurrentAmount));
    }

    [Fact]
    public void ACardIsSoldUntilTomorrow()
    {
        StoreWindow.OpenCards();
        Await(static () => App.PowerupShopManager.HasLoaded);
        Frames(60, 0.02);
        var card = Manager.Take<StoreWindow>().GetAllBelow<PowerupStoreListItem>()[0];
        var (button, silver) = (card.GetBelow<PriceButton>()!, Kept().softCurrency);
        Press(button);
        Assert.True(Kept().softCurrency < silver);
        Assert.Equal(Kept().softCurrency, Profile.SoftCurrency);
        // The shop had one card of the rarest kind.
        Assert.Equal((false, "Again in 11h"), (button.Interactable, button.Note));
        Time.Offset += App.PowerupShopManager.RemainingTime + TimeSpan.FromSeconds(1);
        Await(() => App.PowerupShopManager.RemainingTime > TimeSpan.Zero);
        Frames(5, 0.02);
        Assert.True(button.Interactable);
    }

    /// <summary>Each card doubles the price of the next one. A double click must not buy a second one at a price that the player hasn't
    /// read.</summary>
    [Fact]
    public void TheNextCardsPriceIsReadFirst()
    {
        StoreWindow.OpenCards();
        Await(static () => App.PowerupShopManager.HasLoaded);
        Frames(60, 0.02);
        var button = Manager.Take<StoreWindow>().GetAllBelow<PowerupStoreListItem>().Last(static card => card.ActiveInScene)
            .GetBelow<PriceButton>()!;
        var (silver, price) = (Kept().softCurrency, Price());
        PressInHaste(button);
        PressInHaste(button);
        Settle();
        Frames(30, 0.02);
        Assert.Equal((silver - price, silver - price, 2 * price), (Kept().softCurrency, Profile.SoftCurrency, Price()));
        Press(button);
        Assert.Equal(silver - (3 * price), Kept().softCurrency);

        int Price() => button.GetBelow<PriceTag>()!.Price;
    }

    private void BeginSeason(int coins)
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        Change(player => player.User.tokenCollection![_coin] = coins);
        Fetch();
        App.InjectMetagame(Server.Configuration.Values);
        Season.Sync(force: true);
        Await(static () => Season.IsUnlcokActive);
    }
}
