using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

// Takes over what the player bought. The server knows of it already; this only brings the profile up to date.
public sealed partial class LocalProfile
{
    private static readonly TankData.PartName[] _packUpgradeOrder =
    [
        TankData.PartName.Chassis,
        TankData.PartName.Engine,
        TankData.PartName.Muzzle,
        TankData.PartName.Turret,
        TankData.PartName.Track,
    ];

    /// <summary>Raised when a tank came by a purchase or a reward.</summary>
    public event Action? TankPurchased;

    /// <summary>The tank, right after <see cref="TankPurchased"/>, when it came by a purchase.</summary>
    public event Action<TankData.Item>? TankPurchasedWithItem;

    /// <summary>Whether the player is getting what a window shows him: no message tells it once more.</summary>
    public bool IsGainSeen { get; private set; }

    public void GainSeen(Action grant)
    {
        var before = IsGainSeen;
        IsGainSeen = true;
        try
        {
            grant();
        }
        finally
        {
            IsGainSeen = before;
        }
    }

    /// <summary>Grants everything that the buyable holds.</summary>
    public void Claim(Store.IBuyable buyable) => GainSeen(() => Grant(buyable));

    private void Grant(Store.IBuyable buyable)
    {
        if (buyable is PackItemData.Item pack)
        {
            this.Gain(pack.Claimables);
            foreach (var tank in pack.Claimables.OfType<TankData.Item>())
                TankPurchasedWithItem?.Invoke(tank);
        }
        else
        {
            foreach (var claimable in buyable.Claimables)
                Take(claimable);
        }
        Touch();
    }

    /// <summary>What was bought by itself is put on at once.</summary>
    private void Take(Store.IClaimable claimable)
    {
        switch (claimable)
        {
            case Inventory.IItem item:
                ClaimItem(item);
                break;
            case TankData.Item.BuyablePartUpgrade partUpgrade:
                partUpgrade.Upgrade();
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
        TankPurchasedWithItem?.Invoke(tank);
    }

    void IOwner.RaiseParts(TankData.FactoryInfo info)
    {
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
        if (upgrade.Node.Skill != null && upgrade.Tank.EquippedTechNode == null && upgrade.Tank.TechTreeState.IsUpgraded(upgrade.Node))
            upgrade.Tank.EquippedTechNode = upgrade.Node;
    }

    /// <summary>One coupon of a kind holds at a time; the others wait for their turn.</summary>
    void IOwner.AddCoupon(Store.IExpirableCoupon coupon)
    {
        var isDiscount = coupon is DiscountCouponData.Item;
        Store.IExpirableCoupon? active = isDiscount ? DiscountCoupon : HcRewardCoupon;
        (isDiscount ? PendingDiscountCoupons : PendingHcRewardCoupons).Enqueue(App.ServerTime, ref active, coupon);
        if (isDiscount)
            DiscountCoupon = active as DiscountCouponData.Item;
        else
            HcRewardCoupon = active as HcRewardCouponData.Item;
    }
}
