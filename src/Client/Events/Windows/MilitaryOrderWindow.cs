/*
 * Shows the service order and the season's order as ladders, where the player collects rewards,
 * buys missing points and gets to the purchase of the second row or the gear. Open stores the
 * order to start with and shows the screen, Show turns it into a tab, and Refresh fills the
 * widgets from the profile. It rebuilds the ladder only when the state kept in _shown has changed.
 * Claims and purchases are coroutines that wait for the server and don't touch the widgets
 * themselves. The static queries work without an open window.
 */
using System.Collections;
using Duskroll.Crates.Shops;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>The military orders: ladders of rewards for points from battles.</summary>
public sealed partial class MilitaryOrderWindow : ProfileWindow
{
    private const int Service = Activity.MilitaryMeritCategory_0;
    private const int Season = Activity.MilitaryMeritCategory_1;

    private static readonly Parade.View _view = new(new(0.2f, 1.1f, -12.8f), new(0.2f, 0, 0), 34);

    /// <summary>Position of the tank at which its gun doesn't cover the text.</summary>
    private static readonly Vector2 _stand = new(0.5f, 1.6f);

    /// <summary>Category of the order to open next.</summary>
    private int _first = Service;

    /// <summary>
    /// What the ladder was last built from. Null forces a rebuild. Otherwise the difference from
    /// the new state tells whether to scroll and whether to animate the locks.
    /// </summary>
    private (int Category, int Score, int Claimed, bool HasExtra, bool HasGear, bool CanBuy)? _shown;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Orders").Add(new UIScreen { Windows = { this } });

    /// <summary>Category of the selected order.</summary>
    private int Category => _tabs.Open == 0 ? Service : Season;

    public static void Open() => Open(Service);

    /// <summary>Opens the season's order.</summary>
    public static void ShowIntegralMilitaryView() => Open(Season);

    private static void Open(int category)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<MilitaryOrderWindow>();
        // Has to be set before the screen is shown, because Show reads it and puts it back to
        // Service.
        window._first = category;
        menus.ShowScreen(window.Screen);
    }

    /// <summary>Number of steps with rewards to collect.</summary>
    public static int CountReady(LocalProfile profile, int category = Service) =>
        profile.GetMilitaryMeritData(category) is { } merit && profile.GetMilitaryMeritContentsByVersion(category) is { } steps
            && App.ActivityData.GetMilitaryMerit(category)?.config is { } config
            ? steps.Count(step => merit.totalScores >= step.target && !config.HoldsBack(step.target, merit.hasExtraGear)
                && (!IsClaimed(merit, step) || (merit.hasExtraRewards && !IsExtraClaimed(merit, step))))
            : 0;

    /// <summary>Rewards that the player can still collect in an order, without those that need a purchase.</summary>
    public static IEnumerable<Email.Annex?> FindLeft(LocalProfile profile, int category) =>
        profile.GetMilitaryMeritData(category) is { } merit && profile.GetMilitaryMeritContentsByVersion(category) is { } steps
            && App.ActivityData.GetMilitaryMerit(category)?.config is { } config
            ? steps.Where(step => !config.HoldsBack(step.target, merit.hasExtraGear)).SelectMany(step => new[]
            {
                IsClaimed(merit, step) ? null : step.rewards,
                !merit.hasExtraRewards || IsExtraClaimed(merit, step) ? null : step.extraRewards,
            })
            : [];

    /// <summary>True when all rewards of both rows have been collected.</summary>
    public static bool IsEmptied(LocalProfile profile, int category = Service) =>
        profile.GetMilitaryMeritData(category) is { } merit && profile.GetMilitaryMeritContentsByVersion(category) is { Count: > 0 } steps
            && steps.TrueForAll(step => IsExtraClaimed(merit, step));

    /// <summary>Adds points to the season's order, up to the daily limit. Null when there is nothing to add.</summary>
    public static Task<MilitaryMerit?>? ApplyDailyIntegralMilitary(int value) =>
        App.UserProfile?.GetMilitaryMeritData(Season) is { } merit && App.ActivityData.GetMilitaryMerit(Season)?.config is { } config
            && merit.dailyScore < config.dailyLimit
            ? App.AddMilitaryScore(Season, Math.Min(value, config.dailyLimit - merit.dailyScore))
            : null;

    /// <summary>
    /// Forgets the last state, so that the ladder is rebuilt and scrolls to the next step. All
    /// values on the right are read before the first is assigned, which is why _first can choose
    /// the tab and be reset in the same statement.
    /// </summary>
    public override void Show()
    {
        (_shown, _tabs.Open, _first) = (null, _first == Service ? 0 : 1, Service);
        base.Show();
        // The answer isn't waited for, so the window starts with what the profile already holds.
        App.AskForMilitaryMerit(Service);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        // ShowAim puts a tank on the parade, which isn't among the window's widgets and so has to
        // be ended separately.
        Parade.Current?.End();
    }

    protected override void Refresh(LocalProfile profile)
    {
        // The two tabs differ when there is no order: this one disappears, while the season's
        // stays, locked, as long as the next season is known.
        _tabs.Tabs[0].Active = profile.GetMilitaryMeritData(Service) != null;
        var season = _tabs.Tabs[1];
        // The handler is the lock itself: null means open, and on a locked tab it tells when the
        // next season starts.
        season.Locked = profile.GetMilitaryMeritData(Season) == null ? TellNextSeason : null;
        season.Active = season.Locked == null || App.ActivityData.NextSeason != null;
        // Subtracting from 1 swaps the indexes 0 and 1. The other tab isn't checked here; if it
        // has no order either, the window is withdrawn below.
        if (!_tabs.OpenTab.Active || _tabs.OpenTab.Locked != null)
            _tabs.Open = 1 - _tabs.Open;
        // The open tab gets no badge, since its rewards are in view already.
        for (var i = 0; i < _tabs.Tabs.Count; i++)
            _tabs.Tabs[i].Badge.IsOn = i != _tabs.Open && CountReady(profile, i == 0 ? Service : Season) > 0;
        // The ladder needs all three: the player's progress, the settings of the order and its
        // steps.
        if (profile.GetMilitaryMeritData(Category) is not { } merit
            || App.ActivityData.GetMilitaryMerit(Category) is not { config: { } config } pass
                || profile.GetMilitaryMeritContentsByVersion(Category) is not { } steps)
        {
            // The order has ended, or isn't available to the player.
            Withdraw();
            return;
        }
        // These two run on every refresh, before the comparison below, because they show things
        // that the state doesn't contain, such as the day's points and the number of tokens.
        ShowScore(merit, config);
        ShowAim(profile);
        // Points are for sale only to owners of the second row and only near the end: with a limit
        // of 3 days, an order that ends in 2.5 days qualifies and one that ends in 3.5 doesn't.
        var canBuy = merit.hasExtraRewards && (merit.endDate - App.ServerTime).TotalDays <= config.convertLimitDays;
        // The claims of both rows are added up, so collecting from either changes the state; a
        // missing list counts as 0. Anything else that should rebuild the ladder has to become
        // part of this tuple.
        var state = (Category, merit.totalScores, (merit.receivedRewards?.Count ?? 0)
            + (merit.receivedExtraRewards?.Count ?? 0), merit.hasExtraRewards, merit.hasExtraGear, canBuy);
        if (_shown == state)
            return;
        // Collecting a reward keeps the scroll position.
        var isNew = (_shown?.Category, _shown?.Score) != (Category, merit.totalScores);
        // The same order was last shown without the second row and has it now, so it was bought in
        // between. After opening the window or changing the tab this is false, and the locks don't
        // move.
        var isBought = _shown is { HasExtra: false } && _shown.Value.Category == Category && merit.hasExtraRewards;
        // Replaced only now, because both comparisons above need the old state.
        _shown = state;
        // Takes the first match, which is the nearest step only if the steps are sorted by target.
        // Null when all have been passed, and then no tile is marked as next.
        var next = steps.Find(step => step.target > merit.totalScores);
        // Only this step gets the button for gear, however many are held back.
        var firstHeldBack = steps.Find(step => config.HoldsBack(step.target, merit.hasExtraGear));
        _steps.Steps =
        [
            .. steps.Select(step =>
                MakeStep(
                    merit, step, MakeMark(merit, pass, step, step == firstHeldBack, canBuy), step == next,
                    config.HoldsBack(step.target, merit.hasExtraGear))),
        ];
        _steps.Reached = ReachedOf(merit.totalScores, steps);
        if (isNew)
            _steps.GoToNext();
        // Comes last, because SpringOpen works on the new steps and starts from the scroll
        // position.
        if (isBought)
            SpringOpen();
    }

    /// <summary>
    /// Claims are recorded by the target of a step and not by its index. A missing list means that
    /// nothing has been collected.
    /// </summary>
    private static bool IsClaimed(MilitaryMerit merit, Metagame.MilitaryMeritContent step) =>
        merit.receivedRewards?.Contains(step.target) == true;

    private static bool IsExtraClaimed(MilitaryMerit merit, Metagame.MilitaryMeritContent step) =>
        merit.receivedExtraRewards?.Contains(step.target) == true;

    /// <summary>Number of steps reached, plus the fraction of the next one.</summary>
    private static float ReachedOf(int score, List<Metagame.MilitaryMeritContent> steps)
    {
        // The count also serves as the index of the next step, which requires steps sorted by
        // target.
        var reached = steps.Count(step => score >= step.target);
        // Beyond the last step there is no target to measure against, so the line extends by a
        // fixed half step. This also keeps an empty list from being indexed below.
        if (reached == steps.Count)
            return reached + 0.5f;
        var before = reached == 0 ? 0 : steps[reached - 1].target;
        // For targets of 100, 300 and 600, a score of 375 has reached 2 steps and is 75 of 300
        // points into the next: 2 + 0.25 = 2.25. Before the first step the fraction counts from 0.
        // The divisor is kept at 1 or more.
        return reached + ((float)(score - before) / Math.Max(1, steps[reached].target - before));
    }

    /// <summary>
    /// Not an iterator itself, so the selected order is read at the call and a later change of tab
    /// doesn't redirect the claim.
    /// </summary>
    private IEnumerator Claim(Metagame.MilitaryMeritContent step, string type) => ClaimReward(Category, step, type);

    /// <summary>Collects a step's rewards; <paramref name="type"/> is "base", "extra" or "all". Nothing changes when the server
    /// refuses.</summary>
    private static IEnumerator ClaimReward(int category, Metagame.MilitaryMeritContent step, string type)
    {
        // Read before the request, so that the check below uses the end of the order as it was at
        // the click. A claim that fails after the end, or within the clock tolerance before it, is
        // reported as too late. A missing date counts as too late as well.
        var end = App.UserProfile!.GetMilitaryMeritData(category)?.endDate;
        var claim = App.ClaimMilitaryMerit(category, step.target, type);
        yield return claim;
        // At the end of an order the server sends the remaining rewards by itself.
        if (!claim.Valid && !(end > App.ServerTime + App.ClockTolerance))
            throw new RefusedException(Texts.OrderOver);
        // Crates come from the server's answer, while the other rewards are added up below from
        // the step itself.
        var crates = claim.Demand()!.chestRewards;
        if (category == Service)
            Analytics.TrackMilitaryClaim(type, step.target);
        // Has to match the type sent to the server, or the window would show something other than
        // what was collected. A row without a reward on this step counts as an empty bundle.
        var rewards = LocalProfile.SumUp(type switch
        {
            "base" => [step.rewards ?? new()],
            "extra" => [step.extraRewards ?? new()],
            _ => [step.rewards ?? new(), step.extraRewards ?? new()],
        });
        RewardsWindow.Open(rewards, crates);
    }

    /// <summary>Buys the points that are missing for a step.</summary>
    private static IEnumerator BuyScore(int category, int target, int cost)
    {
        var agreed = App.Store.ConfirmPurchase(cost, Store.Currency.Hard, alwaysAsks: true, Texts.BuyPoints);
        yield return agreed;
        if (!agreed.Valid)
            yield break;
        // Sends the target instead of a number of points, together with the cost that the player
        // has just agreed to.
        var purchase = App.BuyMilitaryScore(category, target, cost);
        yield return purchase;
        purchase.Demand();
    }

    private void OpenExtra() => HighMilitaryWindow.Open(Category);

    /// <summary>
    /// Ignores the selected tab, because only the season's order has gear.
    /// </summary>
    private static void OpenGear() => HighMilitaryWindow.Open(Season, isGear: true);

    private static void TellNextSeason()
    {
        // Read at the click, so the time left is current. Without a known season there is no
        // message.
        if (App.ActivityData.NextSeason is { } start)
            App.ShowMessage(Texts.NextSeasonIn.GetLocalized(Utils.FormatTimeSpanInText(start - App.ServerTime)));
    }

    private void ShowDescription()
    {
        if (App.ActivityData.GetMilitaryMerit(Category)?.config is not { } config)
            return;
        // The paragraph about gear is added only when the order has a gear limit above 0.
        var rules = Texts.OrderRules.GetLocalized($"{config.dailyLimit}", $"{config.convertLimitDays}");
        App.ScreenManager?.DescriptionPopUp.SetUp(
            Category == Service ? Texts.ServiceOrder : Texts.SeasonOrder,
            config.gearLimit > 0 ? $"{rules}\n\n{Texts.GearRules.GetLocalized($"{config.gearLimit}")}" : rules);
    }

    /// <summary>Shows the tank that the order's tokens can buy.</summary>
    private void ShowAim(LocalProfile profile)
    {
        // The season's order prefers a pattern from its shop. When ShowGoods returns false it
        // hasn't changed anything, so the tank below can take its place.
        if (Category == Season && ShowGoods(profile))
            return;
        var tank = GameData.Current.Tanks.FirstOrDefault(static tank => tank.RequiresMilitaryToken);
        if (tank == null)
            return;
        (_aimCaption.Text, _aim.Text) = (Texts.ForTokens.GetLocalized($"{tank.RequireMilitaryNumber}", $"{tank.Tier}"), tank.Title);
        // Set again each time, because ShowGoods replaces the icon with that of the coin.
        _tokens.Icon = Icons.Get("military-token");
        // Empty for a tank that the player already has, which hides the amount in the next step.
        _tokens.Text = profile.HasTank(tank) ? "" : $"{profile.MilitaryToken} / {tank.RequireMilitaryNumber}";
        _tokens.Active = _tokens.Text.Length > 0;
        Parade.Current?.Show(_view, new Parade.Entry(tank, _stand, 150));
    }

    /// <summary>Shows a pattern that the season's coins can buy, on the player's tank. Returns false when there is none.</summary>
    private bool ShowGoods(LocalProfile profile)
    {
        // Takes the first pack of the shop and the first pattern in it, and needs an equipped tank
        // to show it on. All of this is checked before any widget changes, since the caller falls
        // back to the token tank on false. The amount is hidden once the pack can't be bought any
        // more.
        if (IntegralShopManager.Instance is not { IsUnlcokActive: true } shop || profile.EquippedTank is not { } tank
            || shop.AllPacks.FirstOrDefault() is not { Key: var id, Value: { rewards: { } goods } pack }
                || GameData.Current.Patterns.Get(goods.patterns.FirstOrDefault()) is not { } paint)
            return false;
        (_aimCaption.Text, _aim.Text) = (Crates.Shops.Texts.SeasonShop, paint.Title);
        (_tokens.Icon, _tokens.Text, _tokens.Active) =
            (IntegralShopManager.Coin?.Thumbnail, $"{shop.CurrentAmount:N0} / {pack.costTokenNum:N0}", shop.RemainingPurchaseTimesForPack(
                id) > 0);
        // Uses the same view and position as the token tank, so the gun stays clear of the text
        // here too.
        Parade.Current?.Show(_view, new Parade.Entry(tank.Data, _stand, 150, paint, null, tank));
        return true;
    }
}
