/*
 * Offers one amount of VIP points as a claimable. GetClaimables creates a new Item on each
 * enumeration, and an Item stores no amount but reads it from its data object, so a later override
 * also shows in items created earlier.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Events;

/// Grants VIP points.
public sealed class VipPointsFactoryData : ClaimableFactoryData, IItemData<VipPointsFactoryData, VipPointsFactoryData.Item>, IOverridable
{
    private LocalProfile.VipPointsChange _vipPointsChange;
    [NonSerialized]
    private Overrides _overrides;

    public LocalProfile.VipPointsChange VipPointsChange
    {
        get => _overrides.VipPointsChange ?? _vipPointsChange;
        // Writes only the override and leaves _vipPointsChange as it was; from then on the getter
        // prefers the override.
        set => _overrides.VipPointsChange = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public LocalProfile.VipPointsChange? VipPointsChange;
    }

    public sealed class Item(VipPointsFactoryData data) : IDataItem<VipPointsFactoryData, Item>, Store.IClaimable, LocalProfile.IVipPointsChange
    {
        public VipPointsFactoryData Data { get; } = data;

        public int VipPoints => Data.VipPointsChange.VipPoints;
    }
}
