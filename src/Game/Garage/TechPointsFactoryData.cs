using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// Grants tech points for any tank.
public sealed class TechPointsFactoryData : ClaimableFactoryData, IItemData<TechPointsFactoryData, TechPointsFactoryData.Item>, IOverridable
{
    private LocalProfile.TechPointsChange _techPointsChange;
    [NonSerialized]
    private Overrides _overrides;

    public LocalProfile.TechPointsChange TechPointsChange
    {
        get => _overrides.TechPointsChange ?? _techPointsChange;
        set => _overrides.TechPointsChange = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public LocalProfile.TechPointsChange? TechPointsChange;
    }

    public sealed class Item(TechPointsFactoryData data) : IDataItem<TechPointsFactoryData, Item>, Store.IClaimable, LocalProfile.ITechPointsChange
    {
        public TechPointsFactoryData Data { get; } = data;

        public int TechPoints => Data.TechPointsChange.TechPoints;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
