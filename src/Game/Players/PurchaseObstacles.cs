/*
 * Finds the first reason that blocks a purchase, going from the buyable down to its claimables.
 * The rank of the buyable is checked first, then each claimable in order: its own rank, followed
 * by a rule chosen by its type. Inventory, orders and unlocked ranks are read from the buyer, so
 * the answer holds only for the profile's state at the time of the call.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;
using static Duskroll.Players.LocalProfile;

namespace Duskroll.Players;

/// <summary>Checks what keeps a player from buying something, apart from the price.</summary>
internal sealed class PurchaseObstacles(LocalProfile buyer, ClaimableComparer comparer)
{
    /// <summary>Returns the first obstacle; null when the player can buy it.</summary>
    public CantBuyReason? Find(Store.IBuyable buyable)
    {
        // An ammo activity multiplies the contents of ammo packs, and the player pays for all of it.
        var shells = buyable is PackItemData.Item pack ? Store.GetRates(pack, Store.Currency.Unknown).Shells : 1;
        // Select is lazy, so claimables after the first blocked one aren't checked. The elements
        // are nullable, so FirstOrDefault gives null when nothing blocks the purchase.
        return !buyer.IsRankUnlocked(buyable as RankData.IUnlockable)
            ? CantBuyReason.BuyableRankLocked
            : buyable.Claimables.Select(claimable => Find(claimable, shells)).FirstOrDefault(found => found.HasValue);
    }

    private CantBuyReason? Find(Store.IClaimable? claimable, int shells)
    {
        if (!buyer.IsRankUnlocked(claimable as RankData.IUnlockable))
            return CantBuyReason.ClaimableRankLocked;
        // The first matching arm wins, so a pack is tested with its whole amount before the plain
        // item arm could test a single piece. With shells at 3, a pack of 10 ammo needs room for
        // 30, while a pack of anything else keeps its own amount. A type without an arm blocks the
        // purchase, so a new kind of claimable needs one here.
        return claimable switch
        {
            Inventory.IItemPack pack => Unless(
                buyer.Inventory.CanAdd(pack.Item, pack.Amount * (pack.Item is AmmoData.Item ? shells : 1)),
                CantBuyReason.AlreadyOnInventory),
            Inventory.IItemCard card => Unless(buyer.Inventory.CanAdd(card), CantBuyReason.AlreadyOnInventory),
            Inventory.IItem item => Unless(buyer.Inventory.CanAdd(item, 1), CantBuyReason.AlreadyOnInventory),
            TankUpgradeFactoryData.Item upgrade => Find(upgrade),
            TankData.Item.BuyablePartUpgrade upgrade =>
                Unless(!upgrade.CanUpgrade || !IsBusy(upgrade.Tank, upgrade, static other => other.Tank), CantBuyReason.TankBusy),
            TankData.Item.BuyableTechTreeUpgrade upgrade =>
                Unless(!upgrade.CanUpgrade || !IsBusy(upgrade.Tank, upgrade, static other => other.Tank), CantBuyReason.TankBusy),
            IProfileChange or DiscountCouponData.Item or HcRewardCouponData.Item => null,
            _ => CantBuyReason.UnknownClaimable,
        };

        static CantBuyReason? Unless(bool passes, CantBuyReason reason) => passes ? null : reason;
    }

    private CantBuyReason? Find(TankUpgradeFactoryData.Item upgrade)
    {
        var info = upgrade.Data.Info;
        if (buyer.Inventory.OfData(info.TankData).FirstOrDefault() is not { } tank)
            return CantBuyReason.DontHaveTank;
        // One part that the pack can raise is enough; OutOfLevel is returned only when it can
        // raise none of them.
        return tank.PartsUpgrades.Any(part => tank.PartsUpgrades.CanUpgradeByPack(part.Name, info.PartsUpgrades[part.Name]))
            ? null
            : CantBuyReason.OutOfLevel;
    }

    /// <summary>Returns whether the same kind of upgrade is already in progress for the tank.</summary>
    private bool IsBusy<T>(TankData.Item tank, T upgrade, Func<T, TankData.Item> tankOf)
        where T : class, Store.IClaimable =>
        buyer.Inventory.Contains(tank)
        && buyer.Orders.Any(order => order.State < Store.OrderState.WillClaim && order.Buyable.Claimables.OfType<T>().Any(other =>
            tankOf(other) == tank && !comparer.Equals(other, upgrade)));
}
