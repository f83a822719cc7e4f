/*
 * Builds a new item from the configured record on each call and hands out that item's own
 * claimables.
 */
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants an unlimited-energy item.</summary>
public sealed class UnlimitedEnergyFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<UnlimitedEnergyData?> _unlimitedEnergyData;

    public UnlimitedEnergyData? UnlimitedEnergyData
    {
        get => _unlimitedEnergyData.Value;
        set => _unlimitedEnergyData.Value = value;
    }

    /// <summary>
    /// Required and CreateItem run at the call itself; enumerating the result again yields the same
    /// item.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(UnlimitedEnergyData).CreateItem().Claimables;
}
