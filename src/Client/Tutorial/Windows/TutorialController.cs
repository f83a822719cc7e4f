using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Social.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

/// <summary>The tutorial in the menus. Each screen has its own steps, which start when it is shown and stop when it is left; every step
/// checks whether it is still needed. Wren explains them, and the next control is highlighted.</summary>
public sealed partial class TutorialController : HomeController
{
    /// <summary>Number of battles from which the tutorial is skipped, for players who began before it existed.</summary>
    private const int BattlesOfVeteran = 30;

    /// <summary>How long no other window opens after an explanation, in seconds.</summary>
    private const float TimeToPress = 5;

    private readonly List<(Widget Control, Spotlight.Manner Manner)> _highlights = [];
    private Spotlight _light = null!;
    private UIScreen? _shown;

    /// <summary>The instance of the current menus.</summary>
    public static TutorialController? Current => Host.Current.Scenes.Find<TutorialController>();

    private static LocalProfile? Player => App.UserProfile;

    private static ScreenManager Menus => App.ScreenManager!;

    private static HostessWindow Hostess => Menus.Take<HostessWindow>();

    private static bool HasMadeAnyUpgrade =>
        Player!.Inventory.OfType<TankData.Item>().Any(static tank => tank.PartsUpgrades.TotalUpgrades() > 0);

    private static IEnumerable<Store.Order> UpgradeOrders =>
        Player!.Orders.Where(static order => order.Buyable is TankData.Item.BuyablePartUpgrade);

    private static bool HasAnyUpgradeOrder => UpgradeOrders.Any();

    private static bool HasBoughtAnyUpgrade =>
        HasPendingDeliveryUpgrade || UpgradeOrders.Any(static order => order.State == Store.OrderState.Delivered);

    private static bool HasPendingDeliveryUpgrade => UpgradeOrders.Any(static order => order.State == Store.OrderState.PendingDelivery);

    /// <summary>Number of battles from which some sections are highlighted.</summary>
    public static Config GetConfig() => RemoteConfig.Get("Tutorial", Config.Default);

    public void OnScreenShown(UIScreen screen)
    {
        if (screen != Hostess.OwnScreen)
            _shown = screen;
    }

    /// <summary>Restarts the steps of the screen below a closed window.</summary>
    public void OnScreenHidden(UIScreen screen)
    {
        if (screen.IsAppended && Menus.Top is { } top && top != screen)
            OnScreenShown(top);
    }

    /// <summary>Shows Wren's messages, after those that are open. The last one highlights <paramref name="about"/>.</summary>
    public IEnumerator ShowHostessWindow(TutorialPhase phase, Widget? about = null)
    {
        yield return WaitHostessWindow();
        if (about?.Object.GetAbove<SideBarWindow>(inactive: true) is { IsFolded: true } strip)
        {
            strip.Unfold();
            yield return null;
        }
        Hostess.Setup(phase, about);
        Menus.AppendScreen(Hostess.OwnScreen);
        yield return WaitHostessWindow();
        if (Hostess.IsAboutChosen && about is Button button)
            StartRoutine(Press(button));
    }

    public static Wait WaitHostessWindow() => Wait.While(static () => Hostess.Active);

    /// <summary>Highlights a control until the screen changes. Only one is lit at a time: mandatory ones first, then the one that Wren has
    /// explained, then the others in order.</summary>
    public void Highlight(Widget? control, Spotlight.Manner manner = Spotlight.Manner.Step)
    {
        if (control != null)
            _highlights.Insert(control == Hostess.About ? 0 : _highlights.Count, (control, manner));
    }

    public void DeactivateHighlights() => _highlights.Clear();

    protected override void OnCreated()
    {
        _light = Spotlight.Make(Object.Scene!);
        Menus.ShowScreenEvent += OnScreenShown;
        Menus.HideScreenEvent += OnScreenHidden;
    }

    protected override void OnDestroyed()
    {
        if (App.ScreenManager is not { } menus)
            return;
        menus.ShowScreenEvent -= OnScreenShown;
        menus.HideScreenEvent -= OnScreenHidden;
    }

    /// <summary>Restarts the steps here rather than in the event, which a step may have triggered itself.</summary>
    protected override void OnFrame()
    {
        if (_shown is { } screen && Player != null)
        {
            _shown = null;
            StopRoutines();
            DeactivateHighlights();
            SetBackBlocked(false);
            SkipForVeteran();
            foreach (var steps in GetSteps(screen))
                StartRoutine(steps);
        }
        UpdateSpotlight();
    }

    /// <summary>Waits until the step that explained the button has continued.</summary>
    private static IEnumerator Press(Button button)
    {
        yield return null;
        yield return null;
        if (Spotlight.CanSee(button))
            button.Click();
    }

    private void UpdateSpotlight()
    {
        if (Hostess.Active)
        {
            // Keeps other windows closed, so that the player can follow the explanation.
            Menus.DelayPopUps(TimeToPress);
            var about = Hostess is { IsLast: true, Dismissing: false } ? Hostess.About : null;
            _light.Show(Spotlight.CanSee(about) ? about : null, Spotlight.Manner.Spoken);
            return;
        }
        var (control, manner) = _highlights.Where(static lit => Spotlight.CanSee(lit.Control)).OrderByDescending(
            static lit => (lit.Manner == Spotlight.Manner.Must ? 2 : 0) + (lit.Manner == Spotlight.Manner.Step ? 1 : 0)).FirstOrDefault();
        _light.Show(control, control == null ? Spotlight.Manner.Step : manner);
        // No other window opens while a mandatory control is lit.
        if (manner == Spotlight.Manner.Must && control != null)
            Menus.DelayPopUps(1);
    }

    private IEnumerable<IEnumerator> GetSteps(UIScreen screen)
    {
        if (screen is GarageHome)
            return [StartTutorialsAtGarage()];
        return screen.Windows.FirstOrDefault() switch
        {
            TankListWindow window => [BuyDurozTutorial(), MultiPacksTutorial(), FollowAdvice(window)],
            UpgradeListWindow window when !HasMadeAnyUpgrade => [BuyUpgradesTutorial(window)],
            UpgradeListWindow window => [FollowAdvice(window)],
            CustomsListWindow window => [BuyCustomsTutorial(window), FollowAdvice(window)],
            TechTreeWindow window => [ResearchTechTutorial(window)],
            InventoryWindow window => [InventoryTutorial(window)],
            BattlePackWindow window => [BattlePackStoreTutorial(window)],
            LevelSelectController window => [FirstBattleHint(
                window), SecondBattleHint(window), PowerUpsEquipTutorial(window), AmmoTutorial(window), TankAdvisorBattleHint(window)],
            QuickEquipPowerUpCards window => [PowerUpsChoiceTutorial(window)],
            LeaderboardsWindow window => [LeagueTutorial(window)],
            ChestOpeningPopUp window => [ChestTutorialScreen(window)],
            LocalUserProfileWindow window => [ShowSearchClansHighlight(window)],
            MissionsWindow => [FindMissions()],
            _ => [],
        };
    }

    /// <summary>Prevents the player from leaving the screen.</summary>
    private void SetBackBlocked(bool isBlocked) => Menus.SetBackBlocked(this, isBlocked);

    /// <summary>Marks the tutorial as done for players who began before it existed.</summary>
    private static void SkipForVeteran()
    {
        if (Player is not
            {
                Stats.Battles: >= BattlesOfVeteran, CustomsTutorialDone: false, TechTreeTutorialDone: false, InventoryTutorialDone: false,
                DurozTutorialDone: false,
            } veteran)
            return;
        veteran.CustomsTutorialDone = veteran.TechTreeTutorialDone = veteran.InventoryTutorialDone = veteran.DurozTutorialDone = true;
        veteran.LeagueTutorialDone = veteran.BattlePackTutorialDone = veteran.ConsumeTutorialDone = true;
        veteran.PowerUpsTutorialDone |= veteran.UnlockedPowerUps;
        veteran.AmmoTutorialDone |= veteran.UnlockedAmmo;
        if (veteran is { HasClan: false } && veteran.LastLevelClanTutorialDone < veteran.PlayerLevel.Level)
            veteran.LastLevelClanTutorialDone = veteran.PlayerLevel.Level;
    }

    private static Wait Opened(Window window) => Wait.Until(() => window is { ActiveInScene: true, Appearing: false, Dismissing: false });

    private static Widget? BackOf(Window window) => window.GetBelow<ScreenBar>(inactive: true)?.Back;

    /// <summary>The main button of a window.</summary>
    private static Widget? MainOf(Widget window) => window.GetBelow<MainButton>();

    public sealed record Config
    {
        public static readonly Config Default = new();

        public int BattlesToHighlightTechButton { get; init; } = 15;

        public int BattlesToHighlightCustomsButton { get; init; } = 12;
    }
}
