/*
 * Defines the home screen's buttons for tanks, upgrades, paint, tech and loadout. Open leads to
 * the matching screen, Discount gives the share taken off by a running sale, and Refresh sets the
 * alert from the player's profile. The upgrade and tech buttons both count finished orders through
 * GarageOrders.
 */
using Duskroll.Tracking;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

[HomePart(HomeEdge.Bottom, 10)]
public sealed class TanksButton() : HomeButton("tanks", Texts.Tanks)
{
    /// <summary>
    /// The activity stores the share still to be paid, so 0.8 gives a discount of 0.2. No sale
    /// gives 0.
    /// </summary>
    protected override float Discount => App.ActivityData is { tankDiscountActivity: { } sale } activity && activity.IsTankDiscountActivity("") ? 1 - sale.discount : 0;

    protected override void Open(ScreenManager menus) => menus.OpenTanks();

    /// The dot: the next tank can be bought.
    protected override void Refresh(LocalProfile profile)
    {
        // Keeps the icon it has when there is no equipped tank or the tank has no thumbnail.
        Icon = profile.EquippedTank?.Data.Thumbnail ?? Icon;
        // Looks at tanks above the player's highest tier only: with tier 4 reached, a tier 5 tank
        // can light the dot but another of tier 4 cannot. The store judges items, so one is
        // created for the question.
        Alert.IsOn = GameData.Current.Tanks.Any(tank => tank.Tier > profile.MaxTankTier && App.Store.CanBuy(tank.CreateItem()) == Store.OrderError.None);
    }
}

/// <summary>
/// The discount depends on the equipped tank's tier, so changing tanks can change it. Without an
/// equipped tank or activity data it is 0.
/// </summary>
[HomePart(HomeEdge.Bottom, 20)]
public sealed class UpgradeButton() : HomeButton("upgrade", Texts.Upgrade)
{
    /// Less silver for a part counts before less gold for having it at once.
    protected override float Discount => App.UserProfile?.EquippedTank is not { Tier: var tier } || App.ActivityData is not { } activity ? 0
        : activity.IsUpgradeSoftDiscountActivity(tier) ? 1 - activity.upgradeSoftDiscountActivity!.discount
        : activity.IsUpgradeDiscountActivity(tier) ? 1 - activity.upgradeDiscountActivity!.discount
        : 0;

    protected override void Open(ScreenManager menus) => menus.OpenUpgrades();

    /// Parts that are built wait to be taken.
    protected override void Refresh(LocalProfile profile) => Alert.Count = GarageOrders.CountDelivered<TankData.Item.BuyablePartUpgrade>(profile);
}

[HomePart(HomeEdge.Bottom, 30)]
public sealed class PaintButton() : HomeButton("paint", Texts.Paint)
{
    /// <summary>
    /// Also false while no profile is loaded.
    /// </summary>
    public override bool IsThere => App.UserProfile is { UnlockedCustoms: true };

    protected override float Discount =>
        App.ActivityData is { customItemDiscountActivity: { } sale } activity && activity.IsCustomItemDiscountActivity("") ? 1 - sale.discount : 0;

    protected override void Open(ScreenManager menus) => menus.OpenCustoms();
}

[HomePart(HomeEdge.Bottom, 40)]
public sealed class TechButton() : HomeButton("tech", Texts.Tech)
{
    protected override void Open(ScreenManager menus)
    {
        menus.OpenTechTree();
        // Opening the screen needs no tank, but the report does, so it is skipped when none is
        // equipped.
        if (App.UserProfile?.EquippedTank is { } tank)
            Analytics.ShowTechTree(tank);
    }

    /// A step is researched, or can be.
    protected override void Refresh(LocalProfile profile)
    {
        // Finished research comes first and is counted over the profile's orders, not just those
        // for the equipped tank.
        Alert.Count = GarageOrders.CountDelivered<TankData.Item.BuyableTechTreeUpgrade>(profile);
        // Only with nothing to collect does it search the equipped tank for a step that is not yet
        // researched and that the store would sell now.
        if (Alert.Count == 0)
            Alert.IsOn = profile.EquippedTank is { } tank && tank.UpgradableTechTreeNodes.Any(node => !tank.TechTreeState.IsUpgraded(node) && App.Store.CanBuy(tank.GetBuyableTechTreeUpgrade(node)) == Store.OrderError.None);
    }
}

[HomePart(HomeEdge.Left, 15)]
public sealed class LoadoutButton() : HomeButton("loadout", Texts.Loadout)
{
    protected override void Open(ScreenManager menus)
    {
        menus.OpenLoadout();
        Analytics.InventoryOpened();
    }
}

internal static class GarageOrders
{
    /// <summary>
    /// Counts orders, not the claimables inside them, and leaves out those still in progress.
    /// </summary>
    public static int CountDelivered<T>(LocalProfile profile) where T : Store.IClaimable =>
        profile.Orders.WhichContainsAnyClaimablesOfType<T>().Count(order => order.State == Store.OrderState.Delivered);
}
