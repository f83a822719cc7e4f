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
    private int _heap;
    private Tunable<int> _percentageOff;
    private bool _inGamePurchase;
    private PackAnalyticsCategory _analyticsCategory;
    private LocalizationKey? _cardName;
    private LocalizationKey? _priceDescription;
    private LocalizationKey? _description;
    private List<PackItemData> _conflictPacks = [];
    private Tunable<Utils.LimitedTimeOffer> _limitedTimeOffer;
    private Tunable<List<int>> _softCurrencySplits = new([]);
    private Tunable<List<int>> _hardCurrencySplits = new([]);
    private OrderPart _opens;
    private ConditionType? _conditionType;
    private Tunable<ConditionWindowType> _windowType;
    private Tunable<string?> _mainClaimable;
    private Tunable<int> _groupId;
    private Tunable<bool> _firstTimeIgnore;
    private Tunable<int> _perPurchaseLimit = new(1);
    private Tunable<PackCustomConditions> _customConditions = new(new());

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

    /// What a pack of the military orders or the check-in opens.
    public enum OrderPart
    {
        ServicePay,
        SeasonPay,

        /// The season's rewards beyond the limit of its gear.
        SeasonGear,

        /// The check-in's second row, and its missed days for free.
        ExtraCard,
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

    public OrderPart Opens => _opens;

    public PackType Type => _packType;

    /// Who never paid real money gets its currency twice.
    public bool IsDoubledForNonPayers => Type != PackType.Daily && Category is PackCategory.HardCurrency or PackCategory.SoftCurrency;

    /// Activities may multiply what it brings.
    public bool IsPartOfActivities => Category is PackCategory.HardCurrency or PackCategory.SoftCurrency or PackCategory.Packages or PackCategory.Offers or PackCategory.Ammo;

    public PackAnalyticsCategory AnalyticsCategory => _analyticsCategory;

    public bool InGamePurchase => _inGamePurchase;

    public Picture? Sprite => _spritePath;

    public Picture? SecondarySprite => _secondarySpritePath;

    /// How large the heap of coins is that stands for the pack, from 1 to 6; 0 for one that is shown by something else.
    public int Heap => _heap;

    public string CardName => _cardName?.ToString() ?? "";

    public LocalizationKey? PriceDescription => _priceDescription;

    public LocalizationKey? Description => _description;

    /// The packs that keep this one from being offered.
    public IReadOnlyList<PackItemData> ConflictPacks => _conflictPacks;

    /// Whether the calendar allows the offer now.
    public bool IsValid => LimitedTimeOffer.IsValid;

    public Utils.LimitedTimeOffer LimitedTimeOffer
    {
        get => _limitedTimeOffer.Value;
        set => _limitedTimeOffer.Value = value;
    }

    /// The discount that the card shows, in percent.
    public int PercentageOff
    {
        get => _percentageOff.Value;
        set => _percentageOff.Value = value;
    }

    /// The tiles into which a window splits the soft currency; none for a single one.
    public List<int> SoftCurrencySplits
    {
        get => _softCurrencySplits.Value;
        set => _softCurrencySplits.Value = value;
    }

    public List<int> HardCurrencySplits
    {
        get => _hardCurrencySplits.Value;
        set => _hardCurrencySplits.Value = value;
    }

    public ConditionWindowType WindowType
    {
        get => _windowType.Value;
        set => _windowType.Value = value;
    }

    /// The name of the content that a window shows largest.
    public string? MainClaimable
    {
        get => _mainClaimable.Value;
        set => _mainClaimable.Value = value;
    }

    /// What brings it to a player at home; none for what only the store sells.
    public ConditionType? ConditionType => _conditionType;

    /// Whom the garage offers the pack to.
    public PackCustomConditions CustomConditions
    {
        get => _customConditions.Value;
        set => _customConditions.Value = value;
    }

    /// Packs of one group above 0 shut one another out for a cycle.
    public int GroupId
    {
        get => _groupId.Value;
        set => _groupId.Value = value;
    }

    /// Holds the pack back for one cycle after it could first be offered.
    public bool FirstTimeIgnore
    {
        get => _firstTimeIgnore.Value;
        set => _firstTimeIgnore.Value = value;
    }

    /// The most copies in one purchase.
    public int PerPurchaseLimit
    {
        get => _perPurchaseLimit.Value;
        set => _perPurchaseLimit.Value = value;
    }

    public override BuyablePackData.Item CreateItem() => CreatePackItem();

    public virtual Item CreatePackItem() => new(this);

    /// A twin that is paid like this pack and grants what the original grants.
    public virtual DiscountItem CreateDiscountItem(Item original, bool isVipDiscount) => new(this, original, isVipDiscount);
}
