using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Crates;

/// Names the chest that a pack holds. The server opens it.
public sealed class ChestFactoryData : ClaimableFactoryData, IOverridable, ITitled
{
    private ChestData? _chestData;
    [NonSerialized]
    private Overrides _overrides;

    public ChestData? ChestData
    {
        get => _overrides.ChestData ?? _chestData;
        set => _overrides.ChestData = value;
    }

    public string Title => ChestData?.Title ?? "";

    public string TitleKey => ChestData?.TitleKey ?? "";

    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(ChestData).CreateItem().Claimables;

    public struct Overrides
    {
        public ChestData? ChestData;
    }
}
