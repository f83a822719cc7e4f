namespace Duskroll.Shop;

/// <summary>Coupons that wait for their turn. Each begins when the one before it ends, not when it becomes visible.</summary>
public sealed class ExpirableCouponQueue : Queue<Store.IExpirableCoupon>
{
    public ExpirableCouponQueue()
    {
    }

    public ExpirableCouponQueue(IEnumerable<Store.IExpirableCoupon> coupons)
        : base(coupons)
    {
    }

    /// <summary>Adds a coupon, and lets the next one hold when none does.</summary>
    public void Enqueue(DateTime now, ref Store.IExpirableCoupon? activeCoupon, Store.IExpirableCoupon newCoupon)
    {
        Enqueue(newCoupon);
        if (activeCoupon == null || activeCoupon.ExpireTime <= now)
            activeCoupon = DequeNextValid(now, null);
    }

    /// <summary>The next coupon whose turn is not over, counted from the end of the last one or from now.</summary>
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
