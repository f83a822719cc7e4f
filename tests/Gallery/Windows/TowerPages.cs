/*
 * Shows the fortune tower, the lucky draw and the season's shop, missions and cards. Tower and
 * season pages run on an account server: Begin sets dates in its configuration, Prepare changes
 * the account, and Open injects that configuration into the client before anything is shown. What
 * follows is timed with After, because answers and windows take a while to arrive, and ShotAfter
 * leaves room for these delays. The remaining pages inject a fresh configuration and set the
 * profile or the activity by hand.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Events.Tower;
using Duskroll.Events.Tower.Windows;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Configuration;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class TowerEntryPage : WindowPage
{
    public override string Name => "windows/tower-entry";

    public override Type Window => typeof(MineCleanWindow);

    public override float ShotAfter => 3;

    protected override void Open(ScreenManager manager)
    {
        // Injected before the tower's data is set, so that the window opens on this configuration
        // and on the free first floor.
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        App.UserProfile!.FortuneTowerData = new() { level = 1, isFree = true };
        MineCleanWindow.Open();
    }
}

/// <summary>On the fourth floor, with a real account server.</summary>
public class TowerPage : ServedPage
{
    public override string Name => "windows/tower";

    public override Type Window => typeof(MineCleanPopUp);

    public override float ShotAfter => 6;

    protected virtual int Floor => 4;

    /// <summary>
    /// Plays the real tower up to the wanted floor by turning the first card that isn't deadly.
    /// Starting from level 1, floor 4 takes three turns. Floors on the way must have such a card,
    /// since FindIndex gives -1 otherwise.
    /// </summary>
    protected override void Prepare(LocalServer.Accounts.Player player)
    {
        base.Prepare(player);
        player.Tower.Start(FortuneTowerManager.FortuneTower_Free);
        while (player.Tower.Show() is var tower && tower.level < Floor)
            player.Tower.TurnCard(tower.currentRewards!.FindIndex(static card => !card.death));
        // Replaces whatever the turns have won, so the rewards shown don't depend on the cards
        // drawn.
        player.Tower.Show().totalRewards = new()
        {
            hardCurrency = 1, softCurrency = 45, techTreePoints = 2,
            powerUpCards = { [player.Data.Cards[3].UniqueId] = new() { id = player.Data.Cards[3].UniqueId, amount = 1 } },
        };
    }

    /// <summary>
    /// The window is shown when the server's answer has arrived. Follow runs 3.6 seconds after this
    /// call, whether or not it has, and reads the tower at that moment. Pages that turn a card have
    /// ShotAfter at 4.7 and 5.4, so that the turn is under way by then.
    /// </summary>
    protected override void Open(ScreenManager manager, AccountServer server)
    {
        App.InjectMetagame(server.Configuration.Values);
        Host.Current.Get<Engine.Storage.Preferences>().Set("MineCleanEnterState", 1);
        var request = App.GetMetagameHandlerClient().GetFortuneTower();
        request.OnFinished((Task _) => manager.ShowScreen(manager.Take<MineCleanPopUp>().Screen));
        manager.After(3.6f, () => Follow(manager, App.UserProfile!.FortuneTowerData!));
    }

    protected virtual void Follow(ScreenManager manager, FortuneTower tower)
    {
    }

    /// <summary>
    /// The index comes from the tower's currentRewards, so the cards in the window must be in the
    /// same order.
    /// </summary>
    protected static void Turn(ScreenManager manager, int index) =>
        manager.Take<MineCleanPopUp>().Object.GetAllBelow<TowerCard>()[index].Click();
}

public sealed class SafeCardPage : TowerPage
{
    public override string Name => "windows/tower-safe";

    public override float ShotAfter => 4.7f;

    protected override void Follow(ScreenManager manager, FortuneTower tower) =>
        Turn(manager, tower.currentRewards!.FindIndex(static card => !card.death));
}

public sealed class MinePage : TowerPage
{
    public override string Name => "windows/tower-mine";

    public override float ShotAfter => 5.4f;

    protected override void Follow(ScreenManager manager, FortuneTower tower) =>
        Turn(manager, tower.currentRewards!.FindIndex(static card => card.death));
}

/// <summary>After several draws of the week.</summary>
public class DrawPage : WindowPage
{
    public override string Name => "windows/draw";

    public override Type Window => typeof(Duskroll.Crates.Draw.Windows.LuckyDrawPopUp);

    public override float ShotAfter => 2;

    protected override void Open(ScreenManager manager)
    {
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        var profile = App.UserProfile!;
        (profile.engine, profile.luckyTicket) = (7, 2);
        // The draws reset in 3.33 days, about 3 days and 8 hours, and the free one in 3 hours,
        // both counted from the server time.
        profile.luckDrawStates = new()
        {
            count = 12, receivedRewards = ["5"], resetTime = App.ServerTime.AddDays(3.33), free = true,
            freeResetTime = App.ServerTime.AddHours(3),
        };
        Duskroll.Crates.Draw.Windows.LuckyDrawPopUp.Open();
    }
}

/// <summary>A season with its shop, with a real account server.</summary>
public abstract class SeasonPage : ServedPage
{
    /// <summary>
    /// The base call overwrites the user from the veteran's file, so the coins have to be set after
    /// it.
    /// </summary>
    protected override void Prepare(LocalServer.Accounts.Player player)
    {
        base.Prepare(player);
        // The season begins when the server's answer arrives.
        player.User.tokenCollection![player.Data.Tokens.OfType<Duskroll.Crates.IntegralTokenData>().First().UniqueId] = 320;
    }

    /// <summary>
    /// Sync asks for the season after the configuration is injected. Present waits 2.5 seconds,
    /// which gives the answer time to arrive.
    /// </summary>
    protected override void Open(ScreenManager manager, AccountServer server)
    {
        App.InjectMetagame(server.Configuration.Values);
        Duskroll.Crates.Shops.IntegralShopManager.Instance!.Sync(force: true);
        manager.After(2.5f, Present);
    }

    /// <summary>
    /// Runs when the server is created, not at later sign-ins on it. The dates are counted from the
    /// server's clock, which is set to a fixed day: the season began 4 days ago and ends in 12.2.
    /// </summary>
    protected override void Begin(AccountServer server)
    {
        var (shop, now) = (server.Configuration.Values.tokenShop!, server.Now);
        (shop.startDate, shop.endDate) = ($"{now.AddDays(-4):yyyy-MM-dd HH:mm:ss}", $"{now.AddDays(12.2):yyyy-MM-dd HH:mm:ss}");
    }

    protected abstract void Present();
}

public sealed class SeasonShopPage : SeasonPage
{
    public override string Name => "windows/tokens";

    public override Type Window => typeof(Duskroll.Crates.Shops.Windows.IntegralShopWindow);

    public override float ShotAfter => 5;

    protected override void Present() => Duskroll.Crates.Shops.Windows.IntegralShopWindow.Open();
}

public sealed class WaysToCoinsPage : SeasonPage
{
    public override string Name => "windows/coins-ways";

    public override Type Window => typeof(Duskroll.Crates.Shops.Windows.ObtainTokenItemWaysPopup);

    public override float ShotAfter => 5;

    protected override void Present() => Duskroll.Crates.Shops.Windows.ObtainTokenItemWaysPopup.Open();
}

/// <summary>While the season's shop is open, there are missions for its coins.</summary>
public sealed class SeasonMissionsPage : SeasonPage
{
    public override string Name => "windows/MissionsWindow-season";

    public override Type Window => typeof(Duskroll.Career.Windows.MissionsWindow);

    public override float ShotAfter => 5;

    protected override void Begin(AccountServer server)
    {
        base.Begin(server);
        // Copies the shop's dates, which the base call has just set, so the missions run exactly
        // as long as the shop.
        var (shop, order) = (server.Configuration.Values.tokenShop!, server.Configuration.Values.militaryMerit![1].config!);
        (order.startDate, order.endDate) = (shop.startDate, shop.endDate);
    }

    protected override void Present()
    {
        var window = App.ScreenManager!.Take<Duskroll.Career.Windows.MissionsWindow>();
        App.ScreenManager!.ShowScreen(window.Screen);
        // Opens the second tab, a second after the window is shown.
        window.After(1, () => window.GetBelow<Duskroll.Ui.Widgets.TabBar>()!.Open = 1);
    }
}

/// <summary>Today's cards; one of them is sold out.</summary>
public sealed class CardsPage : SeasonPage
{
    public override string Name => "windows/cards";

    public override Type Window => typeof(Duskroll.Shop.Windows.StoreWindow);

    public override float ShotAfter => 5.5f;

    protected override void Prepare(LocalServer.Accounts.Player player)
    {
        base.Prepare(player);
        // The last card has been bought 4 times, which makes it the sold-out one, and the second
        // card once. With fewer than three cards both marks would fall on the same card or the
        // index would fail.
        var cards = player.CardShop.Today.shop!.powerups!;
        (cards[^1].timesBought, cards[1].timesBought) = (4, 1);
    }

    protected override void Present() => Duskroll.Shop.Windows.StoreWindow.OpenCards();
}

public sealed class DrawSalePage : WindowPage<Duskroll.Offers.Windows.SaleWindow>
{
    public override string Name => "windows/SaleWindow-draw";

    protected override void Fill(Duskroll.Offers.Windows.SaleWindow window)
    {
        // Comes before the sale is set, so that the sale is added to the configuration now in
        // force. DrawSale.Make then has a running sale to build from.
        App.InjectMetagame(new ConfigurationDocument(GameData.Current, App.ServerTime).Values);
        App.ActivityData.luckdrawSaleActivity = new()
        {
            startDate = "2000-01-01", endDate = $"{App.ServerTime.AddDays(2.1):yyyy-MM-dd HH:mm:ss}", discount = 0.7f,
        };
        window.SetUp(Duskroll.Crates.Draw.Windows.DrawSale.Make()!);
    }
}
