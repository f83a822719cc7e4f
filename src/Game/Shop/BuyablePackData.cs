/*
 * Describes a pack for sale and the item that the store handles for it. The record keeps prices,
 * rank, limits and content factories in tunable fields, which its properties read and write. An
 * item runs the factories once, while it is constructed, but reads prices, rank and titles through
 * Data at each access. A later change to the record therefore reaches the prices of existing
 * items, but not their built-in list of contents.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;

namespace Duskroll.Shop;

/// <summary>A pack: several items that are sold together.</summary>
public abstract class BuyablePackData :
    DataRecord, IUniquelyIdentified, IItemData<BuyablePackData, BuyablePackData.Item>, IOverridable, RankData.IUnlockable, ITitled
{
    private LocalizationKey? _title;
    private UniqueId _uniqueId;
    /// <summary>
    /// Starts as an empty list, so that a pack without factories yields no contents and the loops
    /// over it need no null check.
    /// </summary>
    private Tunable<List<ClaimableFactoryData>> _claimablesFactories = new([]);
    private Tunable<Store.BuyableInfo> _storeInfo;
    private Tunable<Store.BuyableInfo> _vipStoreInfo;
    private Tunable<RankData?> _unlockedRank;
    private Tunable<TimeSpan> _expirationTime;
    private Tunable<TimeSpan> _cycleDuration;
    private Tunable<int> _cycleLimit;

    public virtual UniqueId UniqueId => _uniqueId;

    /// <summary>Titles of the pack's built-in contents, one per line.</summary>
    public virtual string Title => string.Join(
        "\n",
        _claimablesFactories.BuiltIn.OfType<ITitled>().Select(factory => factory.Title).Where(title => !string.IsNullOrWhiteSpace(title)));

    /// <summary>The pack's own title.</summary>
    public virtual string OriginalTitle => TextOf(_title);

    /// <summary>
    /// Doesn't go through TextOf as OriginalTitle does, and gives an empty string when there is no
    /// title.
    /// </summary>
    [Unused]
    public string GetTitle() => _title?.ToString() ?? "";

    [Unused]
    public bool CheckTitle() => _title != null;

    /// <summary>
    /// Goes by Value, whereas Title goes by BuiltIn, so factories that are set here need not show
    /// up in the title.
    /// </summary>
    public List<ClaimableFactoryData> ClaimablesFactories
    {
        get => _claimablesFactories.Value;
        set => _claimablesFactories.Value = value;
    }

    public Store.BuyableInfo BaseStoreInfo
    {
        get => _storeInfo.Value;
        set => _storeInfo.Value = value;
    }

    public Store.BuyableInfo VipStoreInfo
    {
        get => _vipStoreInfo.Value;
        set => _vipStoreInfo.Value = value;
    }

    public RankData? UnlockedRank
    {
        get => _unlockedRank.Value;
        set => _unlockedRank.Replace(value);
    }

    /// <summary>Duration of the offer, from when it starts.</summary>
    public TimeSpan ExpirationTime
    {
        get => _expirationTime.Value;
        set => _expirationTime.Value = value;
    }

    public TimeSpan CycleDuration
    {
        get => _cycleDuration.Value;
        set => _cycleDuration.Value = value;
    }

    /// <summary>Maximum number of purchases in a cycle; 0 means unlimited.</summary>
    public int CycleLimit
    {
        get => _cycleLimit.Value;
        set => _cycleLimit.Value = value;
    }

    public abstract Item CreateItem();

    /// <summary>The store's item for a pack. Its contents are fixed when it is created.</summary>
    public abstract class Item(BuyablePackData data) :
        IDataItem<BuyablePackData, Item>, Store.IBuyable, IUniquelyIdentified, RankData.IUnlockable, INamed, ITitled
    {
        /// <summary>
        /// Initializers run from top to bottom, and this one comes before Data is set. That is why
        /// MakeClaimables is static and takes the record as a parameter.
        /// </summary>
        private readonly List<Store.IClaimable> _claimables = MakeClaimables(data);

        public BuyablePackData Data { get; } = data;

        /// <summary>
        /// A derived item can override this, so read the contents here and not from the field, as
        /// ToString does.
        /// </summary>
        public virtual IEnumerable<Store.IClaimable> Claimables => _claimables;

        public Store.BuyableInfo BaseStoreInfo => Data.BaseStoreInfo;

        public Store.BuyableInfo VipStoreInfo => Data.VipStoreInfo;

        /// <summary>
        /// Asks the store at each access and keeps nothing, unlike the two properties above, which
        /// pass on the record's own prices.
        /// </summary>
        public Store.BuyableInfo StoreInfo => App.Store.GetBuyableInfo(this);

        public UniqueId UniqueId => Data.UniqueId;

        public RankData? UnlockedRank => Data.UnlockedRank;

        public string Name => Data.Name;

        public virtual string Title => Data.Title;

        public string OriginalTitle => Data.OriginalTitle;

        [Unused]
        public TimeSpan ExpirationTime => Data.ExpirationTime;

        public override string ToString() => $"{Name} ({nameof(Item)}) [{string.Join(", ", Claimables)}]";

        /// <summary>Creates the pack's contents. Unknown ones are logged and omitted.</summary>
        private protected static List<Store.IClaimable> MakeClaimables(BuyablePackData data)
        {
            var claimables = new List<Store.IClaimable>();
            foreach (var factory in data.ClaimablesFactories)
            {
                // The try is inside the loop, so one bad factory costs only its own contents: if
                // the second of three throws, those of the first and third remain. Other exception
                // types aren't caught and stop the item's creation.
                try
                {
                    // A lazy sequence is run through here, inside the try, so what it throws
                    // midway is caught too; items it gave before that stay in the list.
                    claimables.AddRange(factory.GetClaimables());
                }
                catch (InvalidOperationException e)
                {
                    Log.Warning($"{data.Name}: {e.Message}");
                }
            }
            return claimables;
        }
    }
}
