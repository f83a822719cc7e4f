using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// Grants a pattern or a decal.
public sealed class TankCustomsFactoryData : ClaimableFactoryData, IOverridable
{
    private TankCustomsData? _tankCustomsData;
    [NonSerialized]
    private Overrides _overrides;

    public TankCustomsData? TankCustomsData
    {
        get => _overrides.TankCustomsData ?? _tankCustomsData;
        set => _overrides.TankCustomsData = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(TankCustomsData).CreateItem().Claimables;

    public struct Overrides
    {
        public TankCustomsData? TankCustomsData;
    }
}
