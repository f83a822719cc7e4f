using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Crates;

/// A kind of reward chest.
[RecordFolder("chests")]
public sealed class ChestData : DataRecord, IItemData<ChestData, ChestData.Item>, IUniquelyIdentified, IThumbnail, IOverridable, ITitled
{
    private UniqueId _uniqueId;
    private Picture? _thumbnail;
    private Template? _3Dthumbnail;
    private Picture? _background;
    private Picture? _backgroundGlow;
    private LocalizationKey? _title;
    private Type _type;
    private Store.BuyableInfo _storeInfo;
    private Utils.Range _softReward = new();
    private Utils.Range _hardReward = new();
    private Utils.Range _energyReward = new();
    private List<ChestRewards.SpecialPrizes.Token> _tokens = [];
    private int _nCards;
    private int _minRareCards;
    private int _minLegendaryCards;
    private double _chanceCustoms;
    private double _chanceEnergy;
    private double _chanceAmmo;
    private bool _tutorial;
    private bool _review;
    [NonSerialized]
    private Overrides _overrides;

    /// The rarity of a chest. The server names it.
    public enum Type
    {
        Common,
        Rare,
        Legendary,
        Platinum,
        Diamond,
    }

    public UniqueId UniqueId => _uniqueId;

    public Picture? Thumbnail => _thumbnail;

    /// The chest's model.
    public Template? Thumbnail3D => _3Dthumbnail;

    public Picture? Background => _background;

    public Picture? BackgroundGlow => _backgroundGlow;

    public string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    public string TitleKey => _title?.Id ?? "";

    public Type ChestType
    {
        get => _overrides.ChestType ?? _type;
        set => _overrides.ChestType = value;
    }

    /// Price, and as delivery time how long the chest takes to unlock.
    public Store.BuyableInfo BaseStoreInfo
    {
        get => _overrides.BaseStoreInfo ?? _storeInfo;
        set => _overrides.BaseStoreInfo = value;
    }

    public Utils.Range SoftReward
    {
        get => _overrides.SoftReward ?? _softReward;
        set => _overrides.SoftReward = value;
    }

    public Utils.Range HardReward
    {
        get => _overrides.HardReward ?? _hardReward;
        set => _overrides.HardReward = value;
    }

    public Utils.Range EnergyReward
    {
        get => _overrides.EnergyReward ?? _energyReward;
        set => _overrides.EnergyReward = value;
    }

    public List<ChestRewards.SpecialPrizes.Token> Tokens
    {
        get => _overrides.Tokens ?? _tokens;
        set => _overrides.Tokens = value;
    }

    public int NCards
    {
        get => _overrides.NCards ?? _nCards;
        set => _overrides.NCards = value;
    }

    public int MinRareCards
    {
        get => _overrides.MinRareCards ?? _minRareCards;
        set => _overrides.MinRareCards = value;
    }

    public int MinLegendaryCards
    {
        get => _overrides.MinLegendaryCards ?? _minLegendaryCards;
        set => _overrides.MinLegendaryCards = value;
    }

    public double ChanceCustoms
    {
        get => _overrides.ChanceCustoms ?? _chanceCustoms;
        set => _overrides.ChanceCustoms = value;
    }

    public double ChanceEnergy
    {
        get => _overrides.ChanceEnergy ?? _chanceEnergy;
        set => _overrides.ChanceEnergy = value;
    }

    public double ChanceAmmo
    {
        get => _overrides.ChanceAmmo ?? _chanceAmmo;
        set => _overrides.ChanceAmmo = value;
    }

    public bool HasChanceToGetSpecialPrize => ChanceCustoms > 0 || ChanceEnergy > 0 || ChanceAmmo > 0;

    /// The chest of the tutorial.
    public bool Tutorial => _tutorial;

    /// The chest that a review in the store earns.
    public bool Review => _review;

    public Item CreateItem() => new(this);

    public struct Overrides
    {
        public Store.BuyableInfo? BaseStoreInfo;
        public int? NCards;
        public Utils.Range? SoftReward;
        public Utils.Range? HardReward;
        public Utils.Range? EnergyReward;
        public int? MinRareCards;
        public int? MinLegendaryCards;
        public double? ChanceCustoms;
        public double? ChanceEnergy;
        public double? ChanceAmmo;
        public Type? ChestType;
        public List<ChestRewards.SpecialPrizes.Token>? Tokens;
    }

    public sealed class Item(ChestData data) :
        IDataItem<ChestData, Item>, Inventory.IItem, Store.IBuyable, IUniquelyIdentified, Store.IClaimable, ITitled
    {
        public ChestData Data { get; } = data;

        public int Limit => 1;

        /// Nothing, unless somebody sets it: the server decides what a chest holds.
        public IEnumerable<Store.IClaimable> Claimables { get; set; } = [];

        public Store.BuyableInfo BaseStoreInfo => Data.BaseStoreInfo;

        public Store.BuyableInfo VipStoreInfo => Data.BaseStoreInfo;

        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        public UniqueId UniqueId => Data.UniqueId;

        public string Title => Data.Title;
    }
}
