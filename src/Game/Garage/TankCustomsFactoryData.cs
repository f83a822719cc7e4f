/*
 * Grants the pattern or decal it refers to by creating a new item from that record whenever
 * GetClaimables is called.
 */
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Garage;

public sealed class TankCustomsFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<TankCustomsData?> _tankCustomsData;

    public TankCustomsData? TankCustomsData
    {
        get => _tankCustomsData.Value;
        set => _tankCustomsData.Value = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(TankCustomsData).CreateItem().Claimables;
}
