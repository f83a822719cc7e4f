namespace Duskroll.Players.Records;

/// The reward coupons that are left after one was claimed.
public sealed class HcRewardCouponInfo
{
    public UniqueId activeVipHcRewardId;
    public DateTime activeVipHcRewardExpiringDate;
    public List<UniqueId>? pendingVipHcRewardsIds;
}
