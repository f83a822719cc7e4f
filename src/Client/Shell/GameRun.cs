using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Pickups;
using Duskroll.Battle.View.Tanks;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Events;
using Duskroll.Events.Tower;
using Duskroll.Fuel.Windows;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;
using Duskroll.Services.Modules.AdsModule;
using Duskroll.Services.Reminders;
using Duskroll.Services.Windows;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Social;
using Duskroll.Social.Chat;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

/// <summary>Composition root of the game, shared by the window, the gallery, the benchmark and the tests; they only add devices and step
/// the host.</summary>
public static class GameRun
{
    /// <summary>Starts the game.</summary>
    public static void Start(Host host)
    {
        Prepare(host);
        using var entered = host.Enter();
        _ = App.Quality;
        StartUp.Run();
    }

    /// <summary>Opens the installed content and registers services and scenes. <see cref="StartUp"/> loads the rest.</summary>
    public static void Prepare(Host host)
    {
        using var _ = host.Enter();
        InstalledContent.Open(host);
        host.Put<Store.IClerk>(new StoreClerk());
        host.Put<ITankAdvisor>(new TankAdvisor());
        // First, since the missions subscribe to its videos.
        host.Scenes.Lasting.Add(new AdsManager());
        host.Put<IMissionsManager>(MissionsManager.Instance!);
        host.Put(PiggyBankManager.Instance!);
        host.Put<IBattlePackManager>(BattlePackManager.Instance!);
        VipLoginPointsManager.Create();
        FortuneTowerManager.Create();
        PowerupShopManager.Create();
        PointsStoreManager.Create();
        host.Put<IIntegralShopManager>(IntegralShopManager.Instance!);
        // The server picks the daily packs, and sends them with the logs.
        App.DayBegan += static () => App.GetMetagameHandlerClient().GetActivityLogs();
        App.Instance.Object.Add(new NotificationManager());
        App.Instance.Object.Add(new AchievementManager());
        App.Instance.Object.Add(new PlayerEventsController());
        var wallet = host.Get<Wallet>();
        (wallet.GetMore, wallet.GetVip, wallet.GetFuel) =
            (StoreWindow.GetMore, static () => StoreWindow.Open(PackItemData.PackCategory.Subscription), OutOfEnergy.Open);
        host.Scenes.Register(App.MenusScene, GarageHome.Open);
        host.Scenes.Register(App.ConnectionScene, ConnectionRequiredWindow.Open);
        HudScene.Register(host);
        host.Scenes.Lasting.Add(new BattleReconnectManager());
        host.Scenes.Lasting.Add(new MinimisedRun());
        host.Scenes.Loaded += static _ => App.SetCrashlyticsCustomKey("Scene", Host.Current.Scenes.Current.Name);
        AdsManager.WatchedAd += App.OnWatchedAds;
        host.Get<PlatformServices>().Ads = new HouseAds(host);
        AdsController.Instance.Init();
        Ads.Initialize();
        App.PellixController.Init();
    }

    /// <summary>Registers the templates that the content refers to.</summary>
    public static void RegisterContent()
    {
        var (host, tanks) = (Host.Current, GameData.Current.Tanks);
        BattleScenes.Register(host);
        TankTemplate.Register(tanks, host.Get<Templates>());
        TankVisuals.Register(tanks, host.Get<Templates>());
        PickupLooks.Register(host.Get<Templates>());
        SpecialOfferButton.Register(host.Get<Templates>());
        App.SubscribeToRemoteOffers();
    }

    /// <summary>Signs in a player from an installed document, with the tutorial finished, for runs without an account server.</summary>
    [ForTests]
    public static void SignIn()
    {
        RegisterContent();
        var document = File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "newcomer.json"));
        App.InitializeUserProfile(Json.Read<UserProfile>(Json.Parse(document))!);
        App.UserProfile!.TutorialFinished = true;
        App.Store.Initialize(App.UserProfile!, [], null);
    }
}
