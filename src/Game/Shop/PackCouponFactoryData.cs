using Duskroll.Data;

namespace Duskroll.Shop;

/// Grants a discount coupon.
public sealed class PackCouponFactoryData : ClaimableFactoryData, IOverridable
{
    private PackCouponData? _packCouponData;
    [NonSerialized]
    private Overrides _overrides;

    public PackCouponData? PackCouponData
    {
        get => _overrides.PackCouponData ?? _packCouponData;
        set => _overrides.PackCouponData = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(PackCouponData).CreateItem().Claimables;

    public struct Overrides
    {
        public PackCouponData? PackCouponData;
    }
}
