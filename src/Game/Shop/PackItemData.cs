using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

/// <summary>A pack that the store sells.</summary>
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

    /// <summary>Category of a pack, which determines its page in the store.</summary>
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

    /// <summary>Parts of the orders and the check-in calendar that a pack can unlock.</summary>
    public enum OrderPart
    {
        ServicePay,
        SeasonPay,

        /// <summary>Rewards beyond the orders' limit.</summary>
        SeasonGear,

        /// <summary>The second row of the check-in calendar, and claiming missed days for free.</summary>
        ExtraCard,
    }

    /// <summary>Badge on a pack's card.</summary>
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

    /// <summary>True when players who have never paid get twice the currency.</summary>
    public bool IsDoubledForNonPayers => Type != PackType.Daily && Category is PackCategory.HardCurrency or PackCategory.SoftCurrency;

    /// <summary>True when activities may multiply the contents.</summary>
    public bool IsPartOfActivities => Category is PackCategory.HardCurrency or PackCategory.SoftCurrency or PackCategory.Packages
        or PackCategory.Offers or PackCategory.Ammo;

    public PackAnalyticsCategory AnalyticsCategory => _analyticsCategory;

    public bool InGamePurchase => _inGamePurchase;

    public Picture? Sprite => _spritePath;

    [Unused]
    public Picture? SecondarySprite => _secondarySpritePath;

    /// <summary>Size of the pile of coins on the pack's card, from 1 to 6; 0 for another picture.</summary>
    public int Heap => _heap;

    [Unused]
    public string CardName => _cardName?.ToString() ?? "";

    [Unused]
    public LocalizationKey? PriceDescription => _priceDescription;

    public LocalizationKey? Description => _description;

    /// <summary>Packs that prevent this one from being offered.</summary>
    public IReadOnlyList<PackItemData> ConflictPacks => _conflictPacks;

    /// <summary>True when the offer is available at the current date.</summary>
    public bool IsValid => LimitedTimeOffer.IsValid;

    public Utils.LimitedTimeOffer LimitedTimeOffer
    {
        get => _limitedTimeOffer.Value;
        set => _limitedTimeOffer.Value = value;
    }

    /// <summary>Discount shown on the card, in percent.</summary>
    public int PercentageOff
    {
        get => _percentageOff.Value;
        set => _percentageOff.Value = value;
    }

    /// <summary>Amounts into which a window splits the silver; empty for a single amount.</summary>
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

    /// <summary>Name of the content that the window emphasizes.</summary>
    public string? MainClaimable
    {
        get => _mainClaimable.Value;
        set => _mainClaimable.Value = value;
    }

    /// <summary>Condition that triggers the offer at home; null for packs that are only in the store.</summary>
    public ConditionType? ConditionType => _conditionType;

    /// <summary>Conditions for offering the pack to a player.</summary>
    public PackCustomConditions CustomConditions
    {
        get => _customConditions.Value;
        set => _customConditions.Value = value;
    }

    /// <summary>Of the packs with the same group id above 0, only one can be bought in a cycle.</summary>
    public int GroupId
    {
        get => _groupId.Value;
        set => _groupId.Value = value;
    }

    /// <summary>True when the pack isn't offered during its first cycle.</summary>
    public bool FirstTimeIgnore
    {
        get => _firstTimeIgnore.Value;
        set => _firstTimeIgnore.Value = value;
    }

    /// <summary>Maximum number of copies in one purchase.</summary>
    public int PerPurchaseLimit
    {
        get => _perPurchaseLimit.Value;
        set => _perPurchaseLimit.Value = value;
    }

    /// <summary>Returns the current purchase cycle from a player's cycles; null when none has started or the last one is over.</summary>
    public UserProfile.AdState? FindCycle(Dictionary<UniqueId, UserProfile.AdState> cycles, DateTime now) =>
        cycles.GetValueOrDefault(UniqueId) is { } cycle && now - cycle.cycleStartDate <= CycleDuration ? cycle : null;

    /// <summary>Returns whether the limit of the current cycle has been reached.</summary>
    public bool IsUsedUp(Dictionary<UniqueId, UserProfile.AdState> cycles, DateTime now) =>
        CycleLimit > 0 && FindCycle(cycles, now)?.cycleCount >= CycleLimit;

    public override BuyablePackData.Item CreateItem() => CreatePackItem();

    public virtual Item CreatePackItem() => new(this);

    /// <summary>Creates an item with this pack's price and the original's contents.</summary>
    public virtual DiscountItem CreateDiscountItem(Item original, bool isVipDiscount) => new(this, original, isVipDiscount);
}
