using Duskroll.Data;

namespace Duskroll.Shop;

/// Grants a coupon whose hard currency can be collected.
public sealed class HcRewardCouponFactoryData : ClaimableFactoryData, IOverridable
{
    private HcRewardCouponData? _rewardCouponData;
    [NonSerialized]
    private Overrides _overrides;

    public HcRewardCouponData? HcRewardCouponData
    {
        get => _overrides.HcRewardCouponData ?? _rewardCouponData;
        set => _overrides.HcRewardCouponData = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(HcRewardCouponData).CreateItem().Claimables;

    public struct Overrides
    {
        public HcRewardCouponData? HcRewardCouponData;
    }
}
