using Duskroll.Data;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

[HomePart(HomeEdge.Bottom, 10)]
public sealed class TanksButton() : HomeButton("tanks", Texts.Tanks)
{
    protected override void Open(ScreenManager menus) => menus.OpenTanks();

    /// The next tank can be bought.
    protected override void Refresh(LocalProfile profile) =>
        Alert.IsOn = GameData.Current.Tanks.Any(tank => tank.Tier > profile.MaxTankTier && App.Store.CanBuy(tank.CreateItem()) == Store.OrderError.None);
}

[HomePart(HomeEdge.Bottom, 20)]
public sealed class UpgradeButton() : HomeButton("upgrade", Texts.Upgrade)
{
    protected override void Open(ScreenManager menus) => menus.OpenUpgrades();

    /// Parts that are built wait to be taken.
    protected override void Refresh(LocalProfile profile) => Alert.Count = GarageOrders.CountDelivered<TankData.Item.BuyablePartUpgrade>(profile);
}

[HomePart(HomeEdge.Bottom, 30)]
public sealed class PaintButton() : HomeButton("paint", Texts.Paint)
{
    protected override void Open(ScreenManager menus) => menus.OpenCustoms();
}

[HomePart(HomeEdge.Bottom, 40)]
public sealed class TechButton() : HomeButton("tech", Texts.Tech)
{
    protected override void Open(ScreenManager menus) => menus.OpenTechTree();

    /// A step is researched, or can be.
    protected override void Refresh(LocalProfile profile)
    {
        Alert.Count = GarageOrders.CountDelivered<TankData.Item.BuyableTechTreeUpgrade>(profile);
        if (Alert.Count == 0)
            Alert.IsOn = profile.EquippedTank is { } tank && tank.UpgradableTechTreeNodes.Any(node => !tank.TechTreeState.IsUpgraded(node) && App.Store.CanBuy(tank.GetBuyableTechTreeUpgrade(node)) == Store.OrderError.None);
    }
}

[HomePart(HomeEdge.Left, 15)]
public sealed class LoadoutButton() : HomeButton("loadout", Texts.Loadout)
{
    protected override void Open(ScreenManager menus) => menus.OpenLoadout();
}

internal static class GarageOrders
{
    public static int CountDelivered<T>(LocalProfile profile) where T : Store.IClaimable =>
        profile.Orders.WhichContainsAnyClaimablesOfType<T>().Count(order => order.State == Store.OrderState.Delivered);
}
