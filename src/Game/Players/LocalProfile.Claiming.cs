/*
 * Claim adds the contents of a purchase to the profile inside GainSilently, which keeps
 * IsGainSilent true until the grant has ended. Grant hands a pack's contents to Gain as one list,
 * while the claimables of other purchases go one by one through ClaimSingle, which chooses the
 * handling by type. The IOwner members for part levels and coupons work on the same inventory and
 * on the profile's coupon properties.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

// Applies purchases to the profile. The server has already recorded them.
public sealed partial class LocalProfile
{
    /// <summary>
    /// RaiseParts goes through the parts in this order, and a part that isn't listed is not raised.
    /// </summary>
    private static readonly TankData.PartName[] _packUpgradeOrder =
    [
        TankData.PartName.Chassis,
        TankData.PartName.Engine,
        TankData.PartName.Muzzle,
        TankData.PartName.Turret,
        TankData.PartName.Track,
    ];

    /// <summary>Raised when a purchase or a reward has added a tank.</summary>
    public event Action? TankPurchased;

    /// <summary>Raised after <see cref="TankPurchased"/> for a purchased tank.</summary>
    public event Action<TankData.Item>? TankPurchasedWithItem;

    /// <summary>True while a window already shows the current gains, so that no notification repeats them.</summary>
    public bool IsGainSilent { get; private set; }

    public void GainSilently(Action grant)
    {
        // The former value is restored instead of false because grants can nest: IOwner.Grant
        // calls Claim again, and the outer grant has to stay silent after the inner one has ended.
        var before = IsGainSilent;
        IsGainSilent = true;
        try
        {
            grant();
        }
        finally
        {
            IsGainSilent = before;
        }
    }

    /// <summary>Adds everything that a purchase contains.</summary>
    public void Claim(Store.IBuyable buyable) => GainSilently(() => Grant(buyable));

    private void Grant(Store.IBuyable buyable)
    {
        if (buyable is PackItemData.Item pack)
        {
            // The whole pack is added before the first tank is announced, so subscribers find its
            // other contents in place.
            this.Gain(pack.Claimables);
            foreach (var tank in pack.Claimables.OfType<TankData.Item>())
                TankPurchasedWithItem?.Invoke(tank);
        }
        else
        {
            foreach (var claimable in buyable.Claimables)
                ClaimSingle(claimable);
        }
        Touch();
    }

    /// <summary>Adds a single purchase. Items are equipped at once.</summary>
    private void ClaimSingle(Store.IClaimable claimable)
    {
        switch (claimable)
        {
            case Inventory.IItem item:
                ClaimItem(item);
                break;
            case TankData.Item.BuyablePartUpgrade partUpgrade:
                partUpgrade.Upgrade();
                // Tech upgrades and the parts raised in RaiseParts make no such deposit.
                App.PiggyBankManager?.UpgradeDeposit(App.ServerTime);
                break;
            case TankData.Item.BuyableTechTreeUpgrade techUpgrade:
                ClaimTechUpgrade(techUpgrade);
                break;
            default:
                this.Gain([claimable]);
                break;
        }
    }

    private void ClaimItem(Inventory.IItem item)
    {
        Inventory.Add(item, false);
        if (item is not TankData.Item tank)
            return;
        TankPurchased?.Invoke();
        // For tanks in a pack, Grant raises this event itself.
        TankPurchasedWithItem?.Invoke(tank);
    }

    void IOwner.RaiseParts(TankData.FactoryInfo info)
    {
        // The tank has to be in the inventory already, otherwise its part levels are ignored.
        if (Inventory.OfData(info.TankData).FirstOrDefault() is not { } tank)
            return;
        var raised = new Dictionary<TankData.PartName, TankData.Item.BuyablePartUpgrade>();
        foreach (var part in _packUpgradeOrder)
        {
            var upgrade = new TankData.Item.BuyablePartUpgrade(tank, part, info.PartsUpgrades[part]);
            if (upgrade.UpgradeByPack())
                raised[part] = upgrade;
        }
        FinishPendingUpgradeIfNeed(tank, raised);
    }

    private static void ClaimTechUpgrade(TankData.Item.BuyableTechTreeUpgrade upgrade)
    {
        upgrade.Upgrade();
        // Checked after Upgrade, because only an upgraded node may be equipped. A node that is
        // already equipped stays, so only the tank's first skill is equipped automatically.
        if (upgrade.Node.Skill != null && upgrade.Tank.EquippedTechNode == null && upgrade.Tank.TechTreeState.IsUpgraded(upgrade.Node))
            upgrade.Tank.EquippedTechNode = upgrade.Node;
    }

    /// <summary>Activates the coupon, or queues it while another one of its kind is active.</summary>
    void IOwner.AddCoupon(Store.IExpirableCoupon coupon)
    {
        // The queue may replace the active coupon through a local variable, since a property can't
        // be passed by reference. The result is then written back to the property of the same
        // kind.
        var isDiscount = coupon is DiscountCouponData.Item;
        Store.IExpirableCoupon? active = isDiscount ? DiscountCoupon : HcRewardCoupon;
        (isDiscount ? PendingDiscountCoupons : PendingHcRewardCoupons).Enqueue(App.ServerTime, ref active, coupon);
        if (isDiscount)
            DiscountCoupon = active as DiscountCouponData.Item;
        else
            HcRewardCoupon = active as HcRewardCouponData.Item;
    }
}
