using Duskroll.Data;

namespace Duskroll.Shop;

/// A pack that the store sells.
[RecordFolder("packs")]
public partial class PackItemData : BuyablePackData
{
    private PackCategory _category;
    private PackType _packType;
    private Picture? _spritePath;
    private Picture? _secondarySpritePath;
    private int _percentageOff;
    private bool _inGamePurchase;
    private PackAnalyticsCategory _analyticsCategory;
    private LocalizationKey? _cardName;
    private LocalizationKey? _priceDescription;
    private LocalizationKey? _description;
    private List<PackItemData> _conflictPacks = [];
    private Utils.LimitedTimeOffer _limitedTimeOffer;
    private List<int> _softCurrencySplits = [];
    private List<int> _hardCurrencySplits = [];
    private ConditionWindowType _windowType;
    private string? _mainClaimable;
    private int _groupId;
    private bool _firstTimeIgnore;
    private int? _perPurchaseLimit;
    [NonSerialized]
    private Overrides _overrides;

    /// The kind of a pack, and the page of the store that shows it.
    public enum PackCategory
    {
        HardCurrency,
        SoftCurrency,
        Packages,
        Offers,
        Premium,
        Bundle,
        Subscription,
        SubscriptionFreeTrial,
        SubscriptionOffer,
        ChestPack,
        PiggyBank,
        Coupon,
        Ammo,
        HardCurrencyDiscount,
        SoftCurrencyDiscount,
        ChestPackDiscount,
        AmmoDiscount,
        DailyHardCurrency,
        MilitaryPack,
    }

    /// The badge on a pack's card.
    public enum PackType
    {
        Normal,
        Favorite,
        Popular,
        Daily,
        Ad,
    }

    public enum PackAnalyticsCategory
    {
        Other,
        EnergyPack,
        StarterPack,
    }

    public PackCategory Category => _category;

    public PackType Type => _packType;

    public PackAnalyticsCategory AnalyticsCategory => _analyticsCategory;

    public bool InGamePurchase => _inGamePurchase;

    public Picture? Sprite => _spritePath;

    public Picture? SecondarySprite => _secondarySpritePath;

    public string CardName => _cardName?.ToString() ?? "";

    public LocalizationKey? PriceDescription => _priceDescription;

    public LocalizationKey? Description => _description;

    /// The packs that keep this one from being offered.
    public IReadOnlyList<PackItemData> ConflictPacks => _conflictPacks;

    /// Whether the calendar allows the offer now.
    public bool IsValid => LimitedTimeOffer.IsValid;

    public Utils.LimitedTimeOffer LimitedTimeOffer
    {
        get => _overrides.LimitedTimeOffer ?? _limitedTimeOffer;
        set => _overrides.LimitedTimeOffer = value;
    }

    /// The discount that the card shows, in percent.
    public int PercentageOff
    {
        get => _overrides.PercentageOff ?? _percentageOff;
        set => _overrides.PercentageOff = value;
    }

    /// The tiles into which a window splits the soft currency; none for a single one.
    public List<int> SoftCurrencySplits
    {
        get => _overrides.SoftCurrencySplits ?? _softCurrencySplits;
        set => _overrides.SoftCurrencySplits = value;
    }

    public List<int> HardCurrencySplits
    {
        get => _overrides.HardCurrencySplits ?? _hardCurrencySplits;
        set => _overrides.HardCurrencySplits = value;
    }

    public ConditionWindowType WindowType
    {
        get => _overrides.WindowType ?? _windowType;
        set => _overrides.WindowType = value;
    }

    /// The name of the content that a window shows largest.
    public string? MainClaimable
    {
        get => _overrides.MainClaimable ?? _mainClaimable;
        set => _overrides.MainClaimable = value;
    }

    /// Packs of one group above 0 shut one another out for a cycle.
    public int GroupId
    {
        get => _overrides.GroupId ?? _groupId;
        set => _overrides.GroupId = value;
    }

    /// Holds the pack back for one cycle after it could first be offered.
    public bool FirstTimeIgnore
    {
        get => _overrides.FirstTimeIgnore ?? _firstTimeIgnore;
        set => _overrides.FirstTimeIgnore = value;
    }

    /// The most copies in one purchase.
    public int PerPurchaseLimit
    {
        get => _overrides.PerPurchaseLimit ?? _perPurchaseLimit ?? 1;
        set => _overrides.PerPurchaseLimit = value;
    }

    public override BuyablePackData.Item CreateItem() => CreatePackItem();

    public virtual Item CreatePackItem() => new(this);

    /// A twin that is paid like this pack and grants what the original grants.
    public virtual DiscountItem CreateDiscountItem(Item original, bool isVipDiscount) => new(this, original, isVipDiscount);

    public new struct Overrides
    {
        public int? PercentageOff;
        public Utils.LimitedTimeOffer? LimitedTimeOffer;
        public List<int>? SoftCurrencySplits;
        public List<int>? HardCurrencySplits;
        public ConditionWindowType? WindowType;
        public string? MainClaimable;
        public int? GroupId;
        public bool? FirstTimeIgnore;
        public int? PerPurchaseLimit;
    }
}
