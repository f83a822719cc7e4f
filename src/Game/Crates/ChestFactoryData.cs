/*
 * Puts a crate into a pack by referring to its ChestData. The titles are empty without one, while
 * GetClaimables requires it.
 */
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Crates;

/// <summary>A crate in a pack; the server opens it.</summary>
public sealed class ChestFactoryData : ClaimableFactoryData, IOverridable, ITitled
{
    private Tunable<ChestData?> _chestData;

    public ChestData? ChestData
    {
        get => _chestData.Value;
        set => _chestData.Value = value;
    }

    public string Title => ChestData?.Title ?? "";

    [Unused]
    public string TitleKey => ChestData?.TitleKey ?? "";

    /// <summary>
    /// The new item's Claimables are empty, so this grants no contents locally.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables() => Required(ChestData).CreateItem().Claimables;
}
