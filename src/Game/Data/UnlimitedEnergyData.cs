/*
 * Defines a timed energy item as a data record, together with the inventory item made from it.
 * CreateItem wraps the record in an Item, which reads title, id, rank and duration through Data on
 * each access, so later changes to the record also show in existing items. The item is its own
 * claimable.
 */
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;
using static System.FormattableString;

namespace Duskroll.Data;

/// <summary>An item that makes battles free of energy for a time.</summary>
[RecordFolder("unlimited-energy")]
public sealed class UnlimitedEnergyData :
    DataRecord, IUniquelyIdentified, IItemData<UnlimitedEnergyData, UnlimitedEnergyData.Item>, IOverridable, RankData.IUnlockable, ITitled
{
    private LocalizationKey? _title;
    private UniqueId _uniqueId;
    private Tunable<RankData?> _unlockedRank;
    private Tunable<TimeSpan> _duration;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    public RankData? UnlockedRank
    {
        get => _unlockedRank.Value;
        set => _unlockedRank.Replace(value);
    }

    public TimeSpan Duration
    {
        get => _duration.Value;
        set => _duration.Value = value;
    }

    public Item CreateItem() => new(this);

    public sealed class Item(UnlimitedEnergyData data) :
        IDataItem<UnlimitedEnergyData, Item>, Inventory.IItem, RankData.IUnlockable, Store.IClaimable, IUniquelyIdentified, ITitled
    {
        public UnlimitedEnergyData Data { get; } = data;

        public string Title => Data.Title;

        public UniqueId UniqueId => Data.UniqueId;

        public RankData? UnlockedRank => Data.UnlockedRank;

        public TimeSpan Duration => Data.Duration;

        public int Limit => 1;

        public IEnumerable<Store.IClaimable> Claimables => [this];

        /// <summary>
        /// TotalHours covers the whole span, so 1 day and 12 hours prints as 36h, where Hours would
        /// give 12. Invariant keeps the number format independent of the player's culture.
        /// </summary>
        public override string ToString() => Invariant($"{Title} ({nameof(Item)}) [Duration={Duration.TotalHours}h]");
    }
}
