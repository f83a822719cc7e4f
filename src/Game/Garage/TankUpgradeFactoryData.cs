/*
 * Carries the upgrade information in Info and grants it as a single claimable item that points
 * back to this record.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>Grants part levels of an owned tank.</summary>
public sealed class TankUpgradeFactoryData
    : ClaimableFactoryData, IItemData<TankUpgradeFactoryData, TankUpgradeFactoryData.Item>, IOverridable
{
    private Tunable<TankData.FactoryInfo> _info;

    public TankData.FactoryInfo Info
    {
        get => _info.Value;
        set => _info.Value = value;
    }

    public Item CreateItem() => new(this);

    /// <summary>
    /// Runs only when enumerated, and going through the result twice creates two separate items.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>
    /// Holds no upgrade values itself; they are reached through Data.Info.
    /// </summary>
    public sealed class Item(TankUpgradeFactoryData data) :
        IDataItem<TankUpgradeFactoryData, Item>, Store.IClaimable, LocalProfile.ITankUpgradeChange
    {
        public TankUpgradeFactoryData Data { get; } = data;
    }
}
