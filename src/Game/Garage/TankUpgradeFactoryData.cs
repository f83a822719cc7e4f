using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// Grants part levels for a tank that the player owns.
public sealed class TankUpgradeFactoryData : ClaimableFactoryData, IItemData<TankUpgradeFactoryData, TankUpgradeFactoryData.Item>, IOverridable
{
    private TankData.FactoryInfo _info;
    [NonSerialized]
    private Overrides _overrides;

    public TankData.FactoryInfo Info
    {
        get => _overrides.Info ?? _info;
        set => _overrides.Info = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public TankData.FactoryInfo? Info;
    }

    public sealed class Item(TankUpgradeFactoryData data) :
        IDataItem<TankUpgradeFactoryData, Item>, Store.IClaimable, LocalProfile.ITankUpgradeChange
    {
        public TankUpgradeFactoryData Data { get; } = data;
    }
}
