using Duskroll.Battle.Entry.Windows;
using Duskroll.Career.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Home;

/// <summary>The home screen: the player's tank in the hangar, and the ways to all other screens around it. Always the lowest screen of the
/// menus.</summary>
public sealed class GarageHome : UIScreen
{
    private static readonly Lazy<Type[]> _controllers =
        new(
            static () => [.. typeof(HomeController).Assembly.GetTypes()
                .Where(static type => type.IsSubclassOf(typeof(HomeController)) && !type.IsAbstract)]);

    /// <summary>Creates the scene of the menus.</summary>
    public static void Open(Scene scene)
    {
        scene.Add(new Hangar());
        scene.Add(new Canvas { Children = [new ScreenManager()] });
        scene.Add(new UIScreenAnalytics());
        scene.Add(new GameEventsController());
        scene.Add(new GDPRWindow());
        scene.Add(new LeagueController());
        scene.Add(new LevelRewardController());
        scene.Add(new MissionsEventProxy());
        scene.Add(new StartPopups());
        foreach (var controller in _controllers.Value)
            scene.Add((Component)Activator.CreateInstance(controller)!);
    }

    public override void Show()
    {
        base.Show();
        foreach (var controller in Host.Scenes.FindAll<HomeController>())
            controller.OnGarageHomeShown();
    }

    protected override void Build()
    {
        Components.Add(new Widget { Anchor = Anchor.Fill });
        var plate = new TankPlate();
        Windows =
        [
            new TopBar(), plate, new TopPlayersBarWindow(plate), new SideBarWindow(), new RightSideHomeWindow(), new ButtonListWindow(),
            new ChestsController(), new HomeBottonBarWindow(),
        ];
        foreach (var window in Windows)
            window.Object.Active = false;
        Children = Windows;
    }

    /// <summary>Shows the player's tank in the hangar, and opens the screen that he is on his way to.</summary>
    protected override void OnStart()
    {
        _ = GarageTankSelectController.Current;
        // Created here, so that squad invitations are received from now on.
        if (App.ScreenManager is { } menus)
        {
            _ = menus.BattleInvites;
            if (menus.AwakeScreen == App.MenusScreen.TournamentScreen)
                menus.OpenTournaments();
        }
        // The player may have left a battle to open the store.
        PackCategory? wanted = App.ScreenManager?.AwakeScreen switch
        {
            App.MenusScreen.HardCurrencyStore => PackCategory.HardCurrency,
            App.MenusScreen.SubscriptionStore or App.MenusScreen.PremiumStore => PackCategory.Subscription,
            App.MenusScreen.ChestStore => PackCategory.ChestPack,
            _ => null,
        };
        if (wanted is { } category)
            StoreWindow.Open(category);
        else if (App.ScreenManager?.AwakeScreen == App.MenusScreen.PiggyBank)
            PiggyBankWindow.Open();
    }
}
