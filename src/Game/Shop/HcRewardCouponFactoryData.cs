/*
 * Creates a new coupon item at each call, so that every grant has its own ExpireTime, and returns
 * it as the only claimable.
 */
using Duskroll.Data;

namespace Duskroll.Shop;

/// <summary>Grants a reward coupon.</summary>
public sealed class HcRewardCouponFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<HcRewardCouponData?> _rewardCouponData;

    public HcRewardCouponData? HcRewardCouponData
    {
        get => _rewardCouponData.Value;
        set => _rewardCouponData.Value = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(HcRewardCouponData).CreateItem().Claimables;
}
