using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>What the store asks its buyer.</summary>
public sealed partial class LocalProfile
{
    private DiscountCouponData.Item? _activeDiscountCoupon;
    private HcRewardCouponData.Item? _activeHcRewardCoupon;

    /// <summary>Why a purchase is refused.</summary>
    public enum CantBuyReason
    {
        BuyableRankLocked,
        DuplicatedClaimable,
        ClaimableRankLocked,
        AlreadyOnInventory,
        TankBusy,
        UnknownClaimable,
        DontHaveTank,
        OutOfLevel,
    }

    public event Action? DiscountCouponChanged;

    public event Action? HcRewardCouponChanged;

    public Store.OrderCollection Orders { get; }

    public Store.DiscountCollection Discounts { get; } = new();

    /// <summary>How often each limited buyable was bought.</summary>
    public Dictionary<UniqueId, int> PurchaseCounts { get; } = [];

    /// <summary>The discount coupon that holds now.</summary>
    public DiscountCouponData.Item? DiscountCoupon
    {
        get => _activeDiscountCoupon;
        set => Set(ref _activeDiscountCoupon, value, DiscountCouponChanged);
    }

    public ExpirableCouponQueue PendingDiscountCoupons { get; set => Change(ref field, value); } = new();

    /// <summary>The coupon whose hard currency can be collected now.</summary>
    public HcRewardCouponData.Item? HcRewardCoupon
    {
        get => _activeHcRewardCoupon;
        set => Set(ref _activeHcRewardCoupon, value, HcRewardCouponChanged);
    }

    public ExpirableCouponQueue PendingHcRewardCoupons { get; set => Change(ref field, value); } = new();

    /// <summary>Whether the store is claiming a pack for which the activities may multiply what it brings.</summary>
    [Unused]
    public static bool IsActivityPack => Store.CurrentBuyable is PackItemData.Item { Contents.IsPartOfActivities: true };

    [Unused]
    public static bool IsActivityPackWithDoubleActivity(DoubleActivityType type) =>
        IsActivityPack && App.ActivityData.IsDoubleActivity(type);

    public Store.BuyableInfo GetBuyableInfo(Store.IBuyable buyable) => buyable.BaseStoreInfo with { Discount = Discounts.For(buyable) };

    public bool IsRankUnlocked(RankData.IUnlockable? rankLock) => rankLock?.UnlockedRank is not { } rank || Rank >= rank;

    /// <summary>Whether the player's own state allows the purchase. The first thing in the way is the reason.</summary>
    public bool CanBuy(Store.IBuyable buyable, out object? reason)
    {
        var refusal = !IsRankUnlocked(buyable as RankData.IUnlockable) ? CantBuyReason.BuyableRankLocked
            : buyable.Claimables.Select(FindRefusal).FirstOrDefault(found => found.HasValue);
        reason = refusal;
        return refusal == null;
    }

    public int GetTokenDataAmount(UniqueId id) =>
        Inventory.OfType<TokenData.Item>().Where(token => token.UniqueId == id).Sum(Inventory.GetAmount);

    /// <summary>Adds tokens, or takes a negative number of them away; false without any token of the kind.</summary>
    public bool SetTokenDataAmount(UniqueId id, int ChangeNumber) =>
        Inventory.OfType<TokenData.Item>().FirstOrDefault(token => token.UniqueId == id) is { } held
        && (ChangeNumber < 0 ? Inventory.Remove(held, -ChangeNumber) : Inventory.Add(held, ChangeNumber, false));

    /// <summary>Closes the open orders for upgrades that a pack has given already.</summary>
    public void FinishPendingUpgradeIfNeed(
        TankData.Item tankItem, IReadOnlyDictionary<TankData.PartName, TankData.Item.BuyablePartUpgrade> upgrades)
    {
        var overtaken = Orders.Where(order => order.Buyable.Claimables.OfType<TankData.Item.BuyablePartUpgrade>().Any(ordered =>
            ordered.Tank == tankItem && upgrades.TryGetValue(ordered.PartName, out var given) && ordered.Level <= given.Level));
        foreach (var order in overtaken.ToList())
            order.Claim();
    }

    private CantBuyReason? FindRefusal(Store.IClaimable? claimable)
    {
        if (!IsRankUnlocked(claimable as RankData.IUnlockable))
            return CantBuyReason.ClaimableRankLocked;
        return claimable switch
        {
            Inventory.IItemPack pack => Unless(Inventory.CanAdd(pack.Item, GetPackAmount(pack)), CantBuyReason.AlreadyOnInventory),
            Inventory.IItemCard card => Unless(Inventory.CanAdd(card), CantBuyReason.AlreadyOnInventory),
            Inventory.IItem item => Unless(Inventory.CanAdd(item, 1), CantBuyReason.AlreadyOnInventory),
            TankUpgradeFactoryData.Item upgrade => FindRefusal(upgrade),
            TankData.Item.BuyablePartUpgrade upgrade =>
                Unless(!upgrade.CanUpgrade || !IsBusy(upgrade.Tank, upgrade, static other => other.Tank), CantBuyReason.TankBusy),
            TankData.Item.BuyableTechTreeUpgrade upgrade =>
                Unless(!upgrade.CanUpgrade || !IsBusy(upgrade.Tank, upgrade, static other => other.Tank), CantBuyReason.TankBusy),
            IProfileChange or DiscountCouponData.Item or HcRewardCouponData.Item => null,
            _ => CantBuyReason.UnknownClaimable,
        };

        static CantBuyReason? Unless(bool passes, CantBuyReason reason) => passes ? null : reason;
    }

    private CantBuyReason? FindRefusal(TankUpgradeFactoryData.Item upgrade)
    {
        var info = upgrade.Data.Info;
        if (Inventory.OfData(info.TankData).FirstOrDefault() is not { } tank)
            return CantBuyReason.DontHaveTank;
        return tank.PartsUpgrades.Any(part => tank.PartsUpgrades.CanUpgradeByPack(part.Name, info.PartsUpgrades[part.Name]))
            ? null
            : CantBuyReason.OutOfLevel;
    }

    /// <summary>Whether an open order upgrades the same tank in the same way. One of each kind is in the works at a time.</summary>
    private bool IsBusy<T>(TankData.Item tank, T upgrade, Func<T, TankData.Item> tankOf)
        where T : class, Store.IClaimable =>
        Inventory.Contains(tank)
        && Orders.Any(order => order.State < Store.OrderState.WillClaim && order.Buyable.Claimables.OfType<T>().Any(other =>
            tankOf(other) == tank && !_claimableComparer.Equals(other, upgrade)));

    /// <summary>An ammo activity doubles what an ammo pack holds.</summary>
    private static int GetPackAmount(Inventory.IItemPack pack) =>
        pack.Item is AmmoData.Item ? Store.CurrentRates.Shells * pack.Amount : pack.Amount;
}
