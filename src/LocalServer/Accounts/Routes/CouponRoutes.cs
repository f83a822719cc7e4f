/*
 * Redeems the player's active reward coupon: checks VIP, id and date, applies the reward, ends the
 * coupon, and returns the state that follows.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// Coupons that are collected.
public static class CouponRoutes
{
    [Route(StoreHandler.ClaimHcRewardCoupon)]
    public static HcRewardCouponInfo ClaimHcRewardCoupon(Player player, UniqueId rewardId)
    {
        var user = player.User;
        if (!player.HasVip)
            throw new Refusal("Reward coupons are for VIPs");
        // Without an expiring date the comparison is false, so the date alone doesn't refuse the
        // coupon.
        if (user.activeVipHcRewardId != rewardId || user.activeVipHcRewardExpiringDate < player.Now || player.Data.RewardCoupons.Get(rewardId) is not { } coupon)
            throw new Refusal("This coupon doesn't hold now");
        // Applied while the coupon is still active; the response is built after it has ended.
        player.Apply(coupon.CreateItem().Reward);
        player.EndRewardCoupon();
        return new()
        {
            activeVipHcRewardId = user.activeVipHcRewardId,
            activeVipHcRewardExpiringDate = user.activeVipHcRewardExpiringDate ?? default,
            pendingVipHcRewardsIds = user.pendingVipHcRewardsIds,
        };
    }
}
