using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants a tank.
public sealed class TankFactoryData : ClaimableFactoryData, IOverridable
{
    private TankData.FactoryInfo _info;
    [NonSerialized]
    private Overrides _overrides;

    public TankData.FactoryInfo Info
    {
        get => _overrides.Info ?? _info;
        set => _overrides.Info = value;
    }

    /// The same tank each time the sequence is run through.
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        Required(Info.TankData);
        return Info.CreateItem().Claimables;
    }

    public struct Overrides
    {
        public TankData.FactoryInfo? Info;
    }
}
