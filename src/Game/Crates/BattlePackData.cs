using Duskroll.Data;

namespace Duskroll.Crates;

/// <summary>A pack that is filled by battle score. There is one for each level, in ascending order.</summary>
[RecordFolder("battle-packs")]
public sealed class BattlePackData : DataRecord, IItemData<BattlePackData, BattlePackData.Item>, IUniquelyIdentified, IOverridable
{
    /// <summary>The possible crates, from bronze to diamond.</summary>
    private static readonly UniqueId[] _crates =
    [
        UniqueId.Parse("a93ac7e4-ff61-7449-0b5e-696cdc121b83"),
        UniqueId.Parse("e5bfef69-79c1-c434-fa01-d0b08f63a113"),
        UniqueId.Parse("7e858997-f68e-0425-6861-f65ecdc4e589"),
        UniqueId.Parse("6e11ba87-e1ff-e4b0-4a05-602e555a4226"),
        UniqueId.Parse("c3c31946-53fc-e4bc-4b22-31ebd0532e52"),
    ];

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

    /// <summary>Seconds until a full pack expires.</summary>
    public int ExpirationTime
    {
        get => _expirationTime.Value;
        set => _expirationTime.Value = value;
    }

    /// <summary>Score needed to fill the pack.</summary>
    public int Points
    {
        get => _points.Value;
        set => _points.Value = value;
    }

    /// <summary>Price in gold for opening the pack.</summary>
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

    /// <summary>Contents of a pack: gold, number of crates by kind, and hours of free fuel.</summary>
    public struct BattlePackPrizes
    {
        public int hardCurrency, bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate, unlimitedEnergyTime;

        /// <summary>The lowest kind of crate in the pack, or null.</summary>
        public readonly ChestData? FindCrate(UniquelyIdentifiedList<ChestData> chests)
        {
            int[] counts = [bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate];
            var kind = Array.FindIndex(counts, static count => count > 0);
            return kind < 0 ? null : chests.Get(_crates[kind]);
        }
    }

    public sealed class Item(BattlePackData data) : IDataItem<BattlePackData, Item>, IUniquelyIdentified
    {
        public BattlePackData Data { get; } = data;

        public UniqueId UniqueId => Data.UniqueId;

        public int Level => Data.Level;

        [Unused]
        public int ExpirationTime => Data.ExpirationTime;

        [Unused]
        public int Points => Data.Points;

        [Unused]
        public int Cost => Data.Cost;

        [Unused]
        public BattlePackPrizes Prizes => Data.Prizes;

        public override string ToString() => $"BattlePack (Level {Level}) [{GetType().Name}]";
    }
}
