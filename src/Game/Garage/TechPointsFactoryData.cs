/*
 * Grants an amount of tech points as a single claimable item, which keeps a reference to this
 * record instead of a copy of the amount.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>Grants global tech points.</summary>
public sealed class TechPointsFactoryData : ClaimableFactoryData, IItemData<TechPointsFactoryData, TechPointsFactoryData.Item>, IOverridable
{
    private Tunable<LocalProfile.TechPointsChange> _techPointsChange;

    public LocalProfile.TechPointsChange TechPointsChange
    {
        get => _techPointsChange.Value;
        set => _techPointsChange.Value = value;
    }

    public Item CreateItem() => new(this);

    /// <summary>
    /// Runs lazily, so a second pass over the result creates another item.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public sealed class Item(TechPointsFactoryData data)
        : IDataItem<TechPointsFactoryData, Item>, Store.IClaimable, LocalProfile.ITechPointsChange
    {
        public TechPointsFactoryData Data { get; } = data;

        /// <summary>
        /// Read through Data at each call, so a later change of TechPointsChange also reaches items
        /// already created.
        /// </summary>
        public int TechPoints => Data.TechPointsChange.TechPoints;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
