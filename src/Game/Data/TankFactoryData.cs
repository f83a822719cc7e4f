using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants a tank.</summary>
public sealed class TankFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<TankData.FactoryInfo> _info;

    public TankData.FactoryInfo Info
    {
        get => _info.Value;
        set => _info.Value = value;
    }

    /// <summary>Creates the tank once, however often the sequence is enumerated.</summary>
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        Required(Info.TankData);
        return Info.CreateItem().Claimables;
    }
}
