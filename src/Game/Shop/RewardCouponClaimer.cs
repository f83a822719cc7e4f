using Duskroll.Career;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Shop;

/// <summary>Collects the gold of the active reward coupon.</summary>
public sealed class RewardCouponClaimer : Component
{
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(2);

    private DateTime _lastRequestTime;

    /// <summary>Asks the server, and answers what to wait for: none without VIP or a coupon, or so soon after the last time. It goes
    /// on when whoever asked is gone.</summary>
    public Task? ClaimHcRewardCoupon()
    {
        if (App.UserProfile is not { HasVip: true, HcRewardCoupon: { } coupon } profile || App.ServerTime - _lastRequestTime <= _pause)
            return null;
        _lastRequestTime = App.ServerTime;
        return App.ClaimHcRewardCoupon(coupon.Data.UniqueId).Then(_ =>
        {
            profile.ApplyCurrencyChange(coupon.Reward);
            // This ends it; the profile then lets the next one hold.
            coupon.ExpireTime = App.ServerTime;
        });
    }
}
