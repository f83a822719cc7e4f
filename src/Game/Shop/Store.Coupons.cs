using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Shop;

// Coupons put a cheaper copy in a thing's place.
public sealed partial class Store
{
    public bool Couponfy(ref IBuyable buyable) => Couponfy(ref buyable, out _);

    /// <summary>Whether the coupon that holds, which is for VIPs, makes this cheaper; then that copy takes its place.</summary>
    public bool Couponfy(ref IBuyable buyable, out Currency currency)
    {
        currency = Currency.Unknown;
        if (_buyer is not { HasVip: true, DiscountCoupon: { } coupon } || !coupon.Couponfy(buyable, out var reduced))
            return false;
        buyable = reduced!;
        currency = GetBestCurrencyForBuyable(buyable);
        return true;
    }

    /// <summary>Whether an activity sells a cheaper copy now, which takes its place. Currency gets no cheaper for who pays real money for
    /// the first time: he gets it twice.</summary>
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

    /// <summary>The next coupon's turn begins when the one before has ended.</summary>
    private void UpdateCoupons()
    {
        if (_buyer is { DiscountCoupon: { } coupon, PendingDiscountCoupons: { } pending } buyer && coupon.ExpireTime < _now)
            buyer.DiscountCoupon = pending.DequeNextValid(_now, coupon) as DiscountCouponData.Item;
    }
}
