/*
 * Holds a tunable reference to a pack coupon; each call to GetClaimables creates a new coupon item
 * from it and returns that item's claimables.
 */
using Duskroll.Data;

namespace Duskroll.Shop;

/// <summary>Grants a discount coupon.</summary>
public sealed class PackCouponFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<PackCouponData?> _packCouponData;

    public PackCouponData? PackCouponData
    {
        get => _packCouponData.Value;
        set => _packCouponData.Value = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(PackCouponData).CreateItem().Claimables;
}
