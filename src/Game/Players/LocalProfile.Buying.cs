using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

// Implements the store's buyer.
public sealed partial class LocalProfile
{
    private readonly PurchaseObstacles _obstacles;
    private DiscountCouponData.Item? _activeDiscountCoupon;
    private HcRewardCouponData.Item? _activeHcRewardCoupon;

    /// <summary>Why the player can't buy something.</summary>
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

    /// <summary>Number of purchases, for items with a purchase limit.</summary>
    public Dictionary<UniqueId, int> PurchaseCounts { get; } = [];

    /// <summary>The active discount coupon.</summary>
    public DiscountCouponData.Item? DiscountCoupon
    {
        get => _activeDiscountCoupon;
        set => Set(ref _activeDiscountCoupon, value, DiscountCouponChanged);
    }

    public ExpirableCouponQueue PendingDiscountCoupons { get; set => Change(ref field, value); } = new();

    /// <summary>The active reward coupon, whose gold can be collected.</summary>
    public HcRewardCouponData.Item? HcRewardCoupon
    {
        get => _activeHcRewardCoupon;
        set => Set(ref _activeHcRewardCoupon, value, HcRewardCouponChanged);
    }

    public ExpirableCouponQueue PendingHcRewardCoupons { get; set => Change(ref field, value); } = new();

    /// <summary>True while a pack is being claimed whose contents activities may multiply.</summary>
    [Unused]
    public static bool IsActivityPack => Store.CurrentBuyable is PackItemData.Item { Contents.IsPartOfActivities: true };

    [Unused]
    public static bool IsActivityPackWithDoubleActivity(DoubleActivityType type) =>
        IsActivityPack && App.ActivityData.IsDoubleActivity(type);

    public Store.BuyableInfo GetBuyableInfo(Store.IBuyable buyable) => buyable.BaseStoreInfo with { Discount = Discounts.For(buyable) };

    public bool IsRankUnlocked(RankData.IUnlockable? rankLock) => rankLock?.UnlockedRank is not { } rank || Rank >= rank;

    /// <summary>Checks whether the player's rank, inventory and orders allow a purchase. <paramref name="reason"/> is the first
    /// obstacle.</summary>
    public bool CanBuy(Store.IBuyable buyable, out object? reason)
    {
        reason = _obstacles.Find(buyable);
        return reason == null;
    }

    public int GetTokenDataAmount(UniqueId id) =>
        Inventory.OfType<TokenData.Item>().Where(token => token.UniqueId == id).Sum(Inventory.GetAmount);

    /// <summary>Adds tokens, or removes them when the number is negative. Returns false when the player has none of this kind.</summary>
    public bool SetTokenDataAmount(UniqueId id, int ChangeNumber) =>
        Inventory.OfType<TokenData.Item>().FirstOrDefault(token => token.UniqueId == id) is { } held
        && (ChangeNumber < 0 ? Inventory.Remove(held, -ChangeNumber) : Inventory.Add(held, ChangeNumber, false));

    /// <summary>Completes pending orders for upgrades that a pack has made redundant.</summary>
    public void FinishPendingUpgradeIfNeed(
        TankData.Item tankItem, IReadOnlyDictionary<TankData.PartName, TankData.Item.BuyablePartUpgrade> upgrades)
    {
        var overtaken = Orders.Where(order => order.Buyable.Claimables.OfType<TankData.Item.BuyablePartUpgrade>().Any(ordered =>
            ordered.Tank == tankItem && upgrades.TryGetValue(ordered.PartName, out var given) && ordered.Level <= given.Level));
        foreach (var order in overtaken.ToList())
            order.Claim();
    }
}
