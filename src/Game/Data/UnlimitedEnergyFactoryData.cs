using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants an unlimited-energy item.
public sealed class UnlimitedEnergyFactoryData : ClaimableFactoryData, IOverridable
{
    private UnlimitedEnergyData? _unlimitedEnergyData;
    [NonSerialized]
    private Overrides _overrides;

    public UnlimitedEnergyData? UnlimitedEnergyData
    {
        get => _overrides.UnlimitedEnergyData ?? _unlimitedEnergyData;
        set => _overrides.UnlimitedEnergyData = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(UnlimitedEnergyData).CreateItem().Claimables;

    public struct Overrides
    {
        public UnlimitedEnergyData? UnlimitedEnergyData;
    }
}
