using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Claims the gold of the active reward coupon.</summary>
public sealed class RewardCouponClaimer : Component
{
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(2);

    private DateTime _lastRequestTime;

    /// <summary>Claims the coupon. Returns null without VIP or a coupon, and shortly after the last request. The task doesn't depend on the
    /// calling window.</summary>
    public Task? ClaimHcRewardCoupon()
    {
        if (App.UserProfile is not { HasVip: true, HcRewardCoupon: { } coupon } profile || App.ServerTime - _lastRequestTime <= _pause)
            return null;
        _lastRequestTime = App.ServerTime;
        return App.ClaimHcRewardCoupon(coupon.Data.UniqueId).Then(_ =>
        {
            profile.ApplyCurrencyChange(coupon.Reward);
            // Expires the coupon, so that the profile activates the next one.
            coupon.ExpireTime = App.ServerTime;
        });
    }
}
