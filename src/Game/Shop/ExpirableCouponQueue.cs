namespace Duskroll.Shop;

/// Coupons that wait for their turn. Each begins when the one before it ends, not when it becomes visible.
public sealed class ExpirableCouponQueue : Queue<Store.IExpirableCoupon>
{
    public ExpirableCouponQueue()
    {
    }

    public ExpirableCouponQueue(IEnumerable<Store.IExpirableCoupon> coupons)
        : base(coupons)
    {
    }

    /// Adds a coupon, and lets the next one hold when none does.
    public void Enqueue(DateTime now, ref Store.IExpirableCoupon? activeCoupon, Store.IExpirableCoupon newCoupon)
    {
        Enqueue(newCoupon);
        if (activeCoupon == null || activeCoupon.ExpireTime <= now)
            activeCoupon = DequeNextValid(now, null);
    }

    /// The next coupon whose turn is not over, counted from the end of the last one or from now.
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
