using Duskroll.Data;

namespace Duskroll.Crates;

/// A pack that the score of battles fills. Each level has its own, in their order.
[RecordFolder("battle-packs")]
public sealed class BattlePackData : DataRecord, IItemData<BattlePackData, BattlePackData.Item>, IUniquelyIdentified, IOverridable
{
    private UniqueId _uniqueId;
    private Tunable<int> _level;
    private Tunable<int> _expirationTime;
    private Tunable<int> _points;
    private Tunable<int> _cost;
    private Tunable<BattlePackPrizes> _prizes;

    public UniqueId UniqueId => _uniqueId;

    public int Level
    {
        get => _level.Value;
        set => _level.Value = value;
    }

    /// For how many seconds a full pack waits.
    public int ExpirationTime
    {
        get => _expirationTime.Value;
        set => _expirationTime.Value = value;
    }

    /// The score that fills it.
    public int Points
    {
        get => _points.Value;
        set => _points.Value = value;
    }

    /// The gold that opens it.
    public int Cost
    {
        get => _cost.Value;
        set => _cost.Value = value;
    }

    public BattlePackPrizes Prizes
    {
        get => _prizes.Value;
        set => _prizes.Value = value;
    }

    public Item CreateItem() => new(this);

    /// Gold, crates of each kind, and hours of free fuel.
    public struct BattlePackPrizes
    {
        public int hardCurrency, bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate, unlimitedEnergyTime;

        /// The crate in it, the simplest if there are several; none in a pack without.
        public readonly ChestData? FindCrate(IEnumerable<ChestData> chests)
        {
            int[] counts = [bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate];
            var kind = (ChestData.Type)Array.FindIndex(counts, static count => count > 0);
            return chests.FirstOrDefault(chest => chest.ChestType == kind && chest is { Tutorial: false, Review: false });
        }
    }

    public sealed class Item(BattlePackData data) : IDataItem<BattlePackData, Item>, IUniquelyIdentified
    {
        public BattlePackData Data { get; } = data;

        public UniqueId UniqueId => Data.UniqueId;

        public int Level => Data.Level;

        public int ExpirationTime => Data.ExpirationTime;

        public int Points => Data.Points;

        public int Cost => Data.Cost;

        public BattlePackPrizes Prizes => Data.Prizes;

        public override string ToString() => $"BattlePack (Level {Level}) [{GetType().Name}]";
    }
}
