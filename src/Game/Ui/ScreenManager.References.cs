/*
 * Hands out the menu's screens and windows through properties that build them on first use and
 * then reuse them. Each property calls Take, which receives the property's own name through
 * CallerMemberName and uses it as the key in _made, as the template's name and as the component's
 * Name. Make does the building, and a className argument changes only the class it falls back on.
 * The name of a property is therefore part of its behaviour, and renaming one changes what is
 * looked up. A new window is added inactive under this manager's object, and showing it is left to
 * others.
 */
using System.Runtime.CompilerServices;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

// The screens and windows of the menus by name. Each is made when somebody first asks for it: from the template of its
// name, else from its own class. One that no part of the game brings yet is none, and is logged.
//
// Who writes such a window gives its property the window's own class.
public sealed partial class ScreenManager
{
    /// <summary>
    /// Keyed by the property's name, not by the class. A null value is an answer too: it records
    /// that nothing could be made, so neither the search nor the warning is repeated, even if a
    /// template turns up later.
    /// </summary>
    private readonly Dictionary<string, Component?> _made = [];

    /// <summary>
    /// The screens pass no class name, so without a template the class must be called exactly like
    /// the property. Unlike windows, they keep their active state when Take adds them.
    /// </summary>
    public UIScreen? GarageHome => Take<UIScreen>();

    public UIScreen? TankStore => Take<UIScreen>();

    public UIScreen? UpgradeStore => Take<UIScreen>();

    public UIScreen? TechTreeStore => Take<UIScreen>();

    public UIScreen? Store => Take<UIScreen>();

    public UIScreen? XmasEvent => Take<UIScreen>();

    public UIScreen? LevelSelection => Take<UIScreen>();

    public UIScreen? EditUser => Take<UIScreen>();

    public UIScreen? CustomsStore => Take<UIScreen>();

    public UIScreen? Leaderboards => Take<UIScreen>();

    public UIScreen? TutorialHostess => Take<UIScreen>();

    public UIScreen? TutorialBlockScreen => Take<UIScreen>();

    public UIScreen? SideBar => Take<UIScreen>();

    public UIScreen? SupplyBoxes => Take<UIScreen>();

    public UIScreen? PowerUpSelection => Take<UIScreen>();

    public UIScreen? ClanWarScreen => Take<UIScreen>();

    public UIScreen? ClanWarJoinScreen => Take<UIScreen>();

    public UIScreen? ClanWarResultsScreen => Take<UIScreen>();

    public UIScreen? ScreenshotNotArScreen => Take<UIScreen>();

    public UIScreen? SyncBattleLobbyScreen => Take<UIScreen>();

    public UIScreen? PowerUpSelectionLobby => Take<UIScreen>();

    public UIScreen? CheckInRewards => Take<UIScreen>();

    public UIScreen? Inventory => Take<UIScreen>();

    public UIScreen? MailPopUp => Take<UIScreen>();

    /// <summary>
    /// OnFrame spells this name out as a string when it shows missions in place of MissionsWindow,
    /// so a rename has to reach that place too.
    /// </summary>
    public UIScreen? MissionPopUp => Take<UIScreen>();

    public UIScreen? ActivityPopUp => Take<UIScreen>();

    public UIScreen? FirstIapRewardPopUp => Take<UIScreen>();

    public UIScreen? Legion => Take<UIScreen>();

    public UIScreen? LuckDraw => Take<UIScreen>();

    public UIScreen? MineClean => Take<UIScreen>();

    /// <summary>
    /// The spelling is part of the lookup: the class table compares names letter by letter,
    /// capitals included.
    /// </summary>
    public UIScreen? IntegralSohopScrren => Take<UIScreen>();

    /// <summary>
    /// The argument names the class, not the template. Make looks for a template "LocalUser" first
    /// and, if there is none, creates a LocalUserProfileWindow; either way the result is named
    /// "LocalUser".
    /// </summary>
    public Window? LocalUser => Take<Window>("LocalUserProfileWindow");

    /// <summary>
    /// The same class as LocalUser under another key, so the two are separate instances, and a text
    /// set on one does not appear on the other.
    /// </summary>
    public Window? LegionPopUp => Take<Window>("LocalUserProfileWindow");

    public Window? StoreLists => Take<Window>("StoreWindow");

    public Window? InventoryWindow => Take<Window>();

    public Window? Battle => Take<Window>();

    public Window? LeaderboardsWindow => Take<Window>();

    public Window? ClanWarJoinPopUp => Take<Window>();

    public Window? ClanWarPopUp => Take<Window>("ClanWarPopUpScreen");

    public Window? ClanWarResultsPopUp => Take<Window>();

    /// <summary>
    /// Falls back on the same class name as the screen property MailPopUp. Make accepts the class
    /// only if it derives from the type asked for, Window here and UIScreen there.
    /// </summary>
    public Window? MailPopUpWindow => Take<Window>("MailPopUp");

    public Window? ViewTechTreeRegion => Take<Window>("TechTreeWindow");

    public Window? ClanWarSyncBattleLobby => Take<Window>("SyncBattleLobbyWindow");

    public Window? AlertBar => Take<Window>("GarageLeftPanel");

    public Window? BottonBar => Take<Window>("GarageBottonBar");

    public Window? SubscriptionWindow => Take<Window>();

    public Window? LuckDrawPopUpWindow => Take<Window>("LuckyDrawPopUp");

    /// <summary>
    /// OnFrame recognises this window in the queue by the Name that Take gives it, and shows the
    /// mission screen in its place. Rename the property and that comparison together.
    /// </summary>
    public Window? MissionsWindow => Take<Window>();

    public Window? TopBar => Take<Window>();

    /// <summary>
    /// One letter apart from the screen FirstIapRewardPopUp, but a different key and a different
    /// type.
    /// </summary>
    public Window? FirstIapRewardsPopUp => Take<Window>("FirstIapRewardsWindow");

    /// <summary>
    /// Shares its class with RewardsDisplayPopUp, so a change to RewardShowWindow reaches both
    /// where no template takes over.
    /// </summary>
    public Window? LuckDrawExtraPopUp => Take<Window>("RewardShowWindow");

    public Window? TankBusyForUpgradesWindow => Take<Window>("UpgradeInProgressWindow");

    public Window? TechnologyPointPackPopUp => Take<Window>("TechnologyPackPopUp");

    public Window? LuckDrawDailyPopUp => Take<Window>();

    public Window? CumulativePopUp => Take<Window>();

    public Window? ChristmasPackPopUp => Take<Window>();

    public Window? LevelRewardPackWindow => Take<Window>("LevelRewardPack");

    public Window? MilitaryOrderWindow => Take<Window>();

    public Window? HighMilitaryWindow => Take<Window>();

    public Window? WeekendActivityPopUp => Take<Window>();

    public Window? FailToGetRewardWindow => Take<Window>();

    public Window? GetLevelRewardsWindow => Take<Window>("ClaimLevelRewardWindow");

    public Window? SevenDayCheckInWindow => Take<Window>("SevenDayCheckIn");

    public Window? BuyExtraSevenDayCheckinWindow => Take<Window>();

    public Window? NotPayingPopUp => Take<Window>();

    public Window? VipLevelInfoWindow => Take<Window>();

    public Window? ActiveCouponsWindow => Take<Window>("CouponsListWindow");

    public Window? ClanWarRewardsPopUp => Take<Window>();

    public Window? QuickEquipPopUp => Take<Window>("QuickEquipPowerUpCards");

    public Window? QuickEquipAmmoDatasPopUp => Take<Window>("QuickEquipAmmoDatas");

    public Window? ChestOpeningPopUp => Take<Window>();

    public Window? ConsumeEnergyItemPopup => Take<Window>();

    public Window? ConsumePatternDecalItemPopup => Take<Window>("ConsumeCustomItemPopup");

    public Window? OptionsWindow => Take<Window>();

    public Window? SelectLanguage => Take<Window>("LanguageSelectWindow");

    public Window? TutorialBlockPanel => Take<Window>();

    public Window? UserBattleHistory => Take<Window>("UserBattleHistoryScoreboard");

    public Window? ReportUserWindow => Take<Window>("ReportAbuseWindow");

    public Window? SubscriptionInfo => Take<Window>();

    public Window? SelectRegion => Take<Window>("RegionSelectWindow");

    public Window? UnlimitedEnergy => Take<Window>("UnlimitedEnergyWindow");

    public Window? CreateLegionWindow => Take<Window>("CreateLegion");

    public Window? EditClanBadge => Take<Window>("FlagsListsController");

    public Window? InviteNewPopUp => Take<Window>();

    public Window? ExchangeCodePopUp => Take<Window>();

    public Window? InputNameRegion => Take<Window>("EditNameTutorialWindow");

    public Window? SelectFlagWindow => Take<Window>("FlagSelectWindow");

    public Window? MailboxWindow => Take<Window>();

    public Window? SideBarWindow => Take<Window>();

    public Window? MessagesPanelWindow => Take<Window>();

    public Window? RestorePurchaseInfoWindow => Take<Window>();

    public Window? LegionPanelWindow => Take<Window>("LegionWindow");

    public Window? ProfileWindow => Take<Window>("UserProfileWindow");

    public Window? CameraAuthPopup => Take<Window>();

    public Window? TermsOfServiceWindow => Take<Window>();

    public Window? MaintenancePartyWarningWindow => Take<Window>();

    public Window? TechnologyRewardsPopUp => Take<Window>();

    /// <summary>
    /// This and the next two properties share a class but not an instance: clan war, Xmas and
    /// check-in rewards each have their own entry in _made and can be filled independently.
    /// </summary>
    public Window? ClaimClanWarRewardsPopUp => Take<Window>("ClanWarClaimRewardPopUp");

    public Window? ClaimXmasRewardsPopUp => Take<Window>("ClanWarClaimRewardPopUp");

    public Window? ClaimCheckInRewardsPopUp => Take<Window>("ClanWarClaimRewardPopUp");

    public Window? StoreChestPopUp => Take<Window>("ChestRewardsPopUp");

    public Window? RankListPopup => Take<Window>("RankListWindow");

    public Window? FuelPopup => Take<Window>("OutOfEnergy");

    public Window? ValuePackWIndow => Take<Window>();

    public Window? BuyPowerupPopup => Take<Window>();

    public Window? HalfPricePopUp => Take<Window>();

    public Window? ConvertTechPointsPopup => Take<Window>("ConvertTechPointsWindow");

    public Window? BuyAmmoPopup => Take<Window>();

    public Window? MineCleanWindow => Take<Window>();

    public Window? RewardsDisplayPopUp => Take<Window>("RewardShowWindow");

    /// <summary>
    /// Uses the same class as ServerErrorPopup but is kept apart from it, so an error message does
    /// not replace the text set here.
    /// </summary>
    public Window? CurrencyPopup => Take<Window>("AlertPopupWindow");

    public Window? LinkedAccountOverrideGC => Take<Window>();

    public Window? LinkedAccountFoundGC => Take<Window>();

    public Window? LinkedAccountOverrideApple => Take<Window>();

    public Window? LinkedAccountFoundApple => Take<Window>();

    public Window? LinkedAccountOverrideFb => Take<Window>();

    public Window? LinkedAccountFoundFb => Take<Window>();

    public Window? ScreenshotSideBar => Take<Window>();

    public Window? LinkedAccountFoundGp => Take<Window>();

    public Window? LinkedAccountOverrideGp => Take<Window>();

    public Window? LinkedAccountErrorSocial => Take<Window>();

    public Window? LinkedAccountErrorGT => Take<Window>();

    public Window? AdviseBeforeBattle => Take<Window>();

    public Window? ConnectingBar => Take<Window>("JoinMatchWindow");

    public Window? DownloadBar => Take<Window>("DownloadWindow");

    public Window? ServerErrorPopup => Take<Window>("AlertPopupWindow");

    public Window? LeagueProgressionPopup => Take<Window>("LeagueProgressionPopUp");

    public Window? LeagueResetPopUp => Take<Window>();

    public Window? PiggyBankWindow => Take<Window>();

    public Window? FirstIapBonusWIndow => Take<Window>();

    public Window? AdviseAfterBattle => Take<Window>();

    /// <summary>
    /// Differs from the next property only in its name: one class, two instances.
    /// </summary>
    public Window? AdviseUpgradeToClaimBeforeBattle => Take<Window>("AdvisePopupUpgradeWindow");

    public Window? AdviseBuyUpgradeBeforeBattle => Take<Window>("AdvisePopupUpgradeWindow");

    public Window? MedalRequirement => Take<Window>("MedalRequirementWindow");

    public Window? ReallyWannaLeaveClan => Take<Window>();

    public Window? PackOfferPopUp => Take<Window>("PackOfferPopUpWindow");

    public Window? RatingPopup => Take<Window>("RatingPopUpScreen");

    public Window? SkillListPopup => Take<Window>("SkillListWindow");

    public Window? BlackFridayPopUp => Take<Window>();

    public Window? PremiumPopUp => Take<Window>("SubscriptionOfferPopUp");

    public Window? PowerUpsExplanationPopup => Take<Window>();

    public Window? AmmoExplanationPopup => Take<Window>();

    public Window? DebtPopup => Take<Window>("DebtPopUpWindow");

    public Window? TankPreviewPopUp => Take<Window>();

    /// <summary>
    /// Typed as Window, so a caller must cast to the DescriptionPopUp class to reach SetUp or
    /// ShowDefault.
    /// </summary>
    public Window? DescriptionPopUp => Take<Window>();

    public Window? StoreErrorPopup => Take<Window>();

    public Window? OnHookPopUp => Take<Window>();

    public Window? NegativeBattlePopUp => Take<Window>();

    public Window? CheckInRewardsWindow => Take<Window>();

    public Window? ClaimCheckInNormalRewardsPopUp => Take<Window>("CheckInNormalRewardsPopup");

    public Window? ClaimFreeChestPopUp => Take<Window>("FreeChestPopUp");

    public Window? CaptchaPopup => Take<Window>("CaptchaWindow");

    public Window? DiscountOfferWindow => Take<Window>("DiscountOfferPopup");

    public Window? StoreSuccessPopup => Take<Window>();

    public Window? RewardsWindowPopUp => Take<Window>("RewardsWindow");

    public Window? LotteryRewardsPopUp => Take<Window>();

    public Window? ConditionPackPopUp => Take<Window>("ConditionPackPopUpWindow");

    public Window? ConditionFestivalPackPopUp => Take<Window>("ConditionFestivalPackPopUpWindow");

    public Window? ConditionPointPackPopUp => Take<Window>("ConditionPointPackPopUpWindow");

    public Window? ConditionTankUpgradePackPopUp => Take<Window>("ConditionTankUpgradePackPopupWindow");

    public Window? XsollaPurchaseBannerPopup => Take<Window>("XsollaBannerPopup");

    public Window? NoticePopup => Take<Window>();

    public Window? DiscountActivityPopUp => Take<Window>("DiscountActivityPopup");

    public Window? ChestDiscountActivityPopUp => Take<Window>("ChestDiscountActivityPopup");

    public Window? AmmoDiscountActivityPopUp => Take<Window>("AmmoDiscountActivityPopup");

    public Window? MultiPacksActivityPopup => Take<Window>();

    public Window? MultiPacksActivityBannerPopup => Take<Window>();

    /// <summary>
    /// This and the next property fall back on the class that HalfPricePopUp finds under its own
    /// name. Without templates, asking for all three creates three windows of it.
    /// </summary>
    public Window? TankHalfPricePopUp => Take<Window>("HalfPricePopUp");

    public Window? PatternDecalHalfPricePopUp => Take<Window>("HalfPricePopUp");

    public Window? UpgradeDiscountActivityBannerPopUp => Take<Window>();

    public Window? UpgradeSoftDiscountActivityBannerPopUp => Take<Window>();

    /// <summary>
    /// The first of four names for one class. Each can still get a look of its own, since a
    /// template with the property's name comes before the class.
    /// </summary>
    public Window? ConditionEventPackPopup => Take<Window>("ConditionEventPackPopUpWindow");

    public Window? ConditionEventPackHardCurrencyPopup => Take<Window>("ConditionEventPackPopUpWindow");

    public Window? ConditionEventPackSoftCurrencyPopup => Take<Window>("ConditionEventPackPopUpWindow");

    public Window? ConditionEventPackChestPopup => Take<Window>("ConditionEventPackPopUpWindow");

    public Window? LuckyDrawItemsDetailPopup => Take<Window>();

    public Window? AttributesInfoCompareWindow => Take<Window>();

    public Window? PublishPlayerEventEnabledPopup => Take<Window>();

    public Window? IntegralShopWindow => Take<Window>();

    public Window? IntegralShopExplanWindow => Take<Window>();

    public Window? ObtainTokenItemWaysPopup => Take<Window>();

    /// <summary>
    /// The calling property fills in name, so a new property leaves it out and gives className only
    /// where the class is called something else. T also decides how Make finds the type: by name
    /// for Window and UIScreen, directly for a narrower class.
    /// </summary>
    private T? Take<T>(string? className = null, [CallerMemberName] string name = "") where T : Component
    {
        // Three cases: a component that still exists is returned, a stored null is returned as
        // null, and a component that was destroyed falls through and is built anew under the same
        // name.
        if (_made.TryGetValue(name, out var made) && (made == null || made.Exists()))
            return made as T;
        // Nothing is stored until Make returns, so if a constructor throws, the next request tries
        // again.
        made = Make<T>(className ?? name, name);
        if (made == null)
            Log.Warning($"There is no {name} yet");
        else
            made.Name = name;
        // The window is switched off before it is added, so that it does not join the manager's
        // object while active and show itself merely because somebody asked for it.
        if (made is Window)
        {
            made.Object.Active = false;
            Object.AddChild(made.Object);
        }
        else if (made != null)
            Object.AddChild(made.Object);
        // Also replaces the entry of a component that no longer exists.
        _made[name] = made;
        return made as T;
    }

    /// <summary>
    /// Returns null if there is neither a template nor a fitting class. The class table is built
    /// once, from subclasses of Window and UIScreen that are neither abstract nor generic and have
    /// a public constructor without parameters; a window whose constructor needs arguments can come
    /// only from a template. Where two classes share a simple name, the first one found stands for
    /// both.
    /// </summary>
    private T? Make<T>(string className, string name) where T : Component
    {
        // The template is sought under the property's name even where a className is given: for
        // FuelPopup that is "FuelPopup", not "OutOfEnergy".
        if (Host.Get<Templates>().Find(name) is { } template)
            return template.Make().Get<T>();
        // An unknown class name gives null here. For a narrower T the type is T itself, and
        // className is not used.
        var type = typeof(T) == typeof(Window) || typeof(T) == typeof(UIScreen) ? _classes.Value.GetValueOrDefault(className) : typeof(T);
        // The check keeps the cast from throwing when the name belongs to the other kind, such as
        // a Window class asked for as a UIScreen.
        return type != null && type.IsAssignableTo(typeof(T)) ? (T)Activator.CreateInstance(type)! : null;
    }

    /// The game's windows and screens by the names of their classes.
    private static readonly Lazy<Dictionary<string, Type>> _classes = new(() => typeof(ScreenManager).Assembly.GetTypes()
        .Where(t => !t.IsAbstract && !t.IsGenericType && (t.IsSubclassOf(typeof(Window)) || t.IsSubclassOf(typeof(UIScreen))) && t.GetConstructor([]) != null)
        .GroupBy(t => t.Name)
        .ToDictionary(g => g.Key, g => g.First()));
}
