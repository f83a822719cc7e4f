/*
 * Describes a kind of crate: its looks, title, price, reward ranges and chances. Properties with a
 * setter keep their value in a Tunable, while the id, pictures, colors, title and two flags can
 * only be read. CreateItem wraps the record in an Item, which shop and inventory code can handle
 * through its interfaces. The Item takes its id, title and base price from the record, asks
 * App.Store for StoreInfo, and holds Claimables of its own.
 */
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Crates;

/// <summary>A kind of crate.</summary>
[RecordFolder("chests")]
public sealed class ChestData : DataRecord, IItemData<ChestData, ChestData.Item>, IUniquelyIdentified, IThumbnail, IOverridable, ITitled
{
    private UniqueId _uniqueId;
    private Picture? _thumbnail;
    private Template? _3Dthumbnail;
    private Color _paint;
    private Color _trim;
    private Picture? _background;
    private Picture? _backgroundGlow;
    private LocalizationKey? _title;
    /// <summary>
    /// Type means the enum below here, since the nested name hides System.Type.
    /// </summary>
    private Tunable<Type> _type;
    private Tunable<Store.BuyableInfo> _storeInfo;
    private Tunable<Utils.Range> _softReward = new(new());
    private Tunable<Utils.Range> _hardReward = new(new());
    private Tunable<Utils.Range> _energyReward = new(new());
    /// <summary>
    /// Starts as an empty list instead of null, so a crate without tokens can be enumerated like
    /// the others.
    /// </summary>
    private Tunable<List<ChestRewards.SpecialPrizes.Token>> _tokens = new([]);
    private Tunable<int> _nCards;
    private Tunable<int> _minRareCards;
    private Tunable<int> _minLegendaryCards;
    private Tunable<double> _chanceCustoms;
    private Tunable<double> _chanceEnergy;
    private Tunable<double> _chanceAmmo;
    private bool _tutorial;
    private bool _review;

    /// <summary>Rarity of a crate, as the server names it.</summary>
    public enum Type
    {
        /// <summary>
        /// The order gives the numbers, from 0 for Common to 4 for Diamond, so inserting or moving
        /// a member changes those after it. Common is also the enum's default value.
        /// </summary>
        Common,
        Rare,
        Legendary,
        Platinum,
        Diamond,
    }

    /// <summary>
    /// BattlePackData.FindCrate looks crates up by fixed ids, so changing the id of such a crate
    /// breaks that lookup.
    /// </summary>
    public UniqueId UniqueId => _uniqueId;

    public Picture? Thumbnail => _thumbnail;

    [Unused]
    public Template? Thumbnail3D => _3Dthumbnail;

    /// <summary>Design of the crate's model.</summary>
    public CrateDesign Design => new(_paint, _trim);

    [Unused]
    public Picture? Background => _background;

    [Unused]
    public Picture? BackgroundGlow => _backgroundGlow;

    /// <summary>Title without a war level, see <see cref="GetTitle"/>.</summary>
    public string Title => GetTitle();

    /// <summary>
    /// Uses the same key as Title, but passes no war level.
    /// </summary>
    public string TitleZhs => ChineseTextOf(_title);

    /// <summary>
    /// Empty instead of null when the crate has no title key; ChestFactoryData passes it on.
    /// </summary>
    [Unused]
    public string TitleKey => _title?.Id ?? "";

    public Type ChestType
    {
        get => _type.Value;
        set => _type.Value = value;
    }

    /// <summary>Price of the crate; the delivery time is how long unlocking takes.</summary>
    public Store.BuyableInfo BaseStoreInfo
    {
        get => _storeInfo.Value;
        set => _storeInfo.Value = value;
    }

    public Utils.Range SoftReward
    {
        get => _softReward.Value;
        set => _softReward.Value = value;
    }

    public Utils.Range HardReward
    {
        get => _hardReward.Value;
        set => _hardReward.Value = value;
    }

    public Utils.Range EnergyReward
    {
        get => _energyReward.Value;
        set => _energyReward.Value = value;
    }

    public List<ChestRewards.SpecialPrizes.Token> Tokens
    {
        get => _tokens.Value;
        set => _tokens.Value = value;
    }

    public int NCards
    {
        get => _nCards.Value;
        set => _nCards.Value = value;
    }

    public int MinRareCards
    {
        get => _minRareCards.Value;
        set => _minRareCards.Value = value;
    }

    public int MinLegendaryCards
    {
        get => _minLegendaryCards.Value;
        set => _minLegendaryCards.Value = value;
    }

    public double ChanceCustoms
    {
        get => _chanceCustoms.Value;
        set => _chanceCustoms.Value = value;
    }

    public double ChanceEnergy
    {
        get => _chanceEnergy.Value;
        set => _chanceEnergy.Value = value;
    }

    public double ChanceAmmo
    {
        get => _chanceAmmo.Value;
        set => _chanceAmmo.Value = value;
    }

    /// <summary>
    /// One chance above 0 is enough: 0, 0.05 and 0 give true, three zeros give false. Nothing is
    /// drawn here.
    /// </summary>
    public bool HasChanceToGetSpecialPrize => ChanceCustoms > 0 || ChanceEnergy > 0 || ChanceAmmo > 0;

    /// <summary>
    /// App.TutorialChestData takes the first crate with this flag, so of two flagged crates the
    /// later one is ignored.
    /// </summary>
    public bool Tutorial => _tutorial;

    /// <summary>True for the crate that a review in the store earns.</summary>
    public bool Review => _review;

    /// <summary>Title with the level of the war in which the crate was won; without it for 0 or less.</summary>
    public string GetTitle(long warLevel = 0) =>
        TextOf(_title, warLevel > 0 ? $"{warLevel:00}" : "").TrimEnd();

    /// <summary>
    /// Makes a new item on each call, so Claimables set on one item don't show up in another.
    /// </summary>
    public Item CreateItem() => new(this);

    public sealed class Item(ChestData data) :
        IDataItem<ChestData, Item>, Inventory.IItem, Store.IBuyable, IUniquelyIdentified, Store.IClaimable, ITitled
    {
        public ChestData Data { get; } = data;

        public int Limit => 1;

        /// <summary>Empty by default, since the server decides about the contents.</summary>
        public IEnumerable<Store.IClaimable> Claimables { get; set; } = [];

        public Store.BuyableInfo BaseStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// Repeats the base price, so a crate has no separate VIP price here.
        /// </summary>
        public Store.BuyableInfo VipStoreInfo => Data.BaseStoreInfo;

        /// <summary>
        /// Asks the store on each read, so it can differ from BaseStoreInfo and shouldn't be
        /// replaced by it.
        /// </summary>
        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        public UniqueId UniqueId => Data.UniqueId;

        /// <summary>
        /// Has no war level, since an item doesn't know in which war it was won; use Data.GetTitle
        /// for that.
        /// </summary>
        public string Title => Data.Title;
    }
}
