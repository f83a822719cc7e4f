using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;
using static System.FormattableString;

namespace Duskroll.Data;

/// Lets a player battle for a time without spending energy.
[RecordFolder("unlimited-energy")]
public sealed class UnlimitedEnergyData :
    DataRecord, IUniquelyIdentified, IItemData<UnlimitedEnergyData, UnlimitedEnergyData.Item>, IOverridable, RankData.IUnlockable, ITitled
{
    private LocalizationKey? _title;
    private UniqueId _uniqueId;
    private RankData? _unlockedRank;
    private TimeSpan _duration;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    public RankData? UnlockedRank
    {
        get => _overrides.UnlockedRankOverriden ? _overrides.UnlockedRank : _unlockedRank;
        set => (_overrides.UnlockedRank, _overrides.UnlockedRankOverriden) = (value, true);
    }

    public TimeSpan Duration
    {
        get => _overrides.Duration ?? _duration;
        set => _overrides.Duration = value;
    }

    public Item CreateItem() => new(this);

    public struct Overrides
    {
        public RankData? UnlockedRank;
        public bool UnlockedRankOverriden;
        public TimeSpan? Duration;
    }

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

        public override string ToString() => Invariant($"{Title} ({nameof(Item)}) [Duration={Duration.TotalHours}h]");
    }
}
