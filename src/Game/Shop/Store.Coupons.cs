using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Shop;

// Coupons, which replace an item by a cheaper copy.
public sealed partial class Store
{
    public bool Couponfy(ref IBuyable buyable) => Couponfy(ref buyable, out _);

    /// <summary>Replaces the item by a cheaper copy if the buyer's active coupon applies. Coupons only apply to VIP players.</summary>
    public bool Couponfy(ref IBuyable buyable, out Currency currency)
    {
        currency = Currency.Unknown;
        if (_buyer is not { HasVip: true, DiscountCoupon: { } coupon } || !coupon.Couponfy(buyable, out var reduced))
            return false;
        buyable = reduced!;
        currency = GetBestCurrencyForBuyable(buyable);
        return true;
    }

    /// <summary>Replaces the item by a cheaper copy if a discount activity applies. The first purchase of currency with real money gets no
    /// discount, since its contents are doubled.</summary>
    public static bool DiscountActivityCouponfy(ref IBuyable buyable)
    {
        if (buyable is not PackItemData.Item pack || IsFirstPurchase(pack)
            || !App.ActivityData.DiscountCouponfy(pack, out var reduced))
            return false;
        buyable = reduced!;
        return true;
    }

    private static bool IsFirstPurchase(PackItemData.Item pack) =>
        pack.Data.IsDoubledForNonPayers && App.UserProfile is not { Paying: true } && App.Store.GetSellingCurrency(pack) == Currency.Iap;

    /// <summary>Activates the next coupon when the current one has expired.</summary>
    private void UpdateCoupons()
    {
        if (_buyer is { DiscountCoupon: { } coupon, PendingDiscountCoupons: { } pending } buyer && coupon.ExpireTime < _now)
            buyer.DiscountCoupon = pending.DequeNextValid(_now, coupon) as DiscountCouponData.Item;
    }
}
