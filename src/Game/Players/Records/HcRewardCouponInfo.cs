namespace Duskroll.Players.Records;

/// <summary>The reward coupons that are left after one was claimed.</summary>
public sealed class HcRewardCouponInfo
{
    public UniqueId activeVipHcRewardId;
    public DateTime activeVipHcRewardExpiringDate;
    public List<UniqueId>? pendingVipHcRewardsIds;
}
