namespace Duskroll.Players.Records;

/// <summary>Remaining reward coupons after one was claimed.</summary>
public sealed class HcRewardCouponInfo
{
    public UniqueId activeVipHcRewardId;
    public DateTime activeVipHcRewardExpiringDate;
    public List<UniqueId>? pendingVipHcRewardsIds;
}
