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

    /// <summary>The kind of a pack, and the page of the store that shows it.</summary>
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

    /// <summary>What a pack of the military orders or the check-in opens.</summary>
    public enum OrderPart
    {
        ServicePay,
        SeasonPay,

        /// <summary>The season's rewards beyond the limit of its gear.</summary>
        SeasonGear,

        /// <summary>The check-in's second row, and its missed days for free.</summary>
        ExtraCard,
    }

    /// <summary>The badge on a pack's card.</summary>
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

    /// <summary>Who never paid real money gets its currency twice.</summary>
    public bool IsDoubledForNonPayers => Type != PackType.Daily && Category is PackCategory.HardCurrency or PackCategory.SoftCurrency;

    /// <summary>Activities may multiply what it brings.</summary>
    public bool IsPartOfActivities => Category is PackCategory.HardCurrency or PackCategory.SoftCurrency or PackCategory.Packages
        or PackCategory.Offers or PackCategory.Ammo;

    public PackAnalyticsCategory AnalyticsCategory => _analyticsCategory;

    public bool InGamePurchase => _inGamePurchase;

    public Picture? Sprite => _spritePath;

    [Unused]
    public Picture? SecondarySprite => _secondarySpritePath;

    /// <summary>How large the heap of coins is that stands for the pack, from 1 to 6; 0 for one that is shown by something else.</summary>
    public int Heap => _heap;

    [Unused]
    public string CardName => _cardName?.ToString() ?? "";

    [Unused]
    public LocalizationKey? PriceDescription => _priceDescription;

    public LocalizationKey? Description => _description;

    /// <summary>The packs that keep this one from being offered.</summary>
    public IReadOnlyList<PackItemData> ConflictPacks => _conflictPacks;

    /// <summary>Whether the calendar allows the offer now.</summary>
    public bool IsValid => LimitedTimeOffer.IsValid;

    public Utils.LimitedTimeOffer LimitedTimeOffer
    {
        get => _limitedTimeOffer.Value;
        set => _limitedTimeOffer.Value = value;
    }

    /// <summary>The discount that the card shows, in percent.</summary>
    public int PercentageOff
    {
        get => _percentageOff.Value;
        set => _percentageOff.Value = value;
    }

    /// <summary>The tiles into which a window splits the soft currency; none for a single one.</summary>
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

    /// <summary>The name of the content that a window shows largest.</summary>
    public string? MainClaimable
    {
        get => _mainClaimable.Value;
        set => _mainClaimable.Value = value;
    }

    /// <summary>What brings it to a player at home; none for what only the store sells.</summary>
    public ConditionType? ConditionType => _conditionType;

    /// <summary>Whom the garage offers the pack to.</summary>
    public PackCustomConditions CustomConditions
    {
        get => _customConditions.Value;
        set => _customConditions.Value = value;
    }

    /// <summary>Packs of one group above 0 shut one another out for a cycle.</summary>
    public int GroupId
    {
        get => _groupId.Value;
        set => _groupId.Value = value;
    }

    /// <summary>Holds the pack back for one cycle after it could first be offered.</summary>
    public bool FirstTimeIgnore
    {
        get => _firstTimeIgnore.Value;
        set => _firstTimeIgnore.Value = value;
    }

    /// <summary>The most copies in one purchase.</summary>
    public int PerPurchaseLimit
    {
        get => _perPurchaseLimit.Value;
        set => _perPurchaseLimit.Value = value;
    }

    /// <summary>In which somebody buys it now, by the cycles that are kept of him; none before it begins, and after its time.</summary>
    public UserProfile.AdState? FindCycle(Dictionary<UniqueId, UserProfile.AdState> cycles, DateTime now) =>
        cycles.GetValueOrDefault(UniqueId) is { } cycle && now - cycle.cycleStartDate <= CycleDuration ? cycle : null;

    /// <summary>Whether he has bought it as often as one can in a cycle.</summary>
    public bool IsUsedUp(Dictionary<UniqueId, UserProfile.AdState> cycles, DateTime now) =>
        CycleLimit > 0 && FindCycle(cycles, now)?.cycleCount >= CycleLimit;

    public override BuyablePackData.Item CreateItem() => CreatePackItem();

    public virtual Item CreatePackItem() => new(this);

    /// <summary>A twin that is paid like this pack and grants what the original grants.</summary>
    public virtual DiscountItem CreateDiscountItem(Item original, bool isVipDiscount) => new(this, original, isVipDiscount);
}
