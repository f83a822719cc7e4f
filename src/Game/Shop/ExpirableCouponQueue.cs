namespace Duskroll.Shop;

/// <summary>Coupons that become active one after another. Each one's time starts when the previous one ends, even if the game isn't running
/// then.</summary>
public sealed class ExpirableCouponQueue : Queue<Store.IExpirableCoupon>
{
    public ExpirableCouponQueue()
    {
    }

    public ExpirableCouponQueue(IEnumerable<Store.IExpirableCoupon> coupons)
        : base(coupons)
    {
    }

    /// <summary>Adds a coupon, and activates the next one when none is active.</summary>
    public void Enqueue(DateTime now, ref Store.IExpirableCoupon? activeCoupon, Store.IExpirableCoupon newCoupon)
    {
        Enqueue(newCoupon);
        if (activeCoupon == null || activeCoupon.ExpireTime <= now)
            activeCoupon = DequeNextValid(now, null);
    }

    /// <summary>Removes and returns the next coupon that hasn't expired. Times count from the end of the last coupon, or from now; null
    /// when there is none.</summary>
    public Store.IExpirableCoupon? DequeNextValid(DateTime now, Store.IExpirableCoupon? lastExpired)
    {
        var end = lastExpired?.ExpireTime ?? now;
        while (TryDequeue(out var coupon))
        {
            end += coupon.Duration;
            coupon.ExpireTime = end;
            if (now <= end)
                return coupon;
        }
        return null;
    }
}
