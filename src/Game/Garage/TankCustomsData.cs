using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// A paint pattern or a decal: rented for a time, worn by the equipped tank, and a small bonus while it is worn.
public abstract partial class TankCustomsData :
    DataRecord, IUniquelyIdentified, IItemData<TankCustomsData, TankCustomsData.Item>, IOverridable, RankData.IUnlockable, IThumbnail, ITitled
{
    private LocalizationKey? _title;
    private UniqueId _uniqueId;
    private TankData.AttributesChange _attributesChange = TankData.AttributesChange.One;
    private RankData? _unlockedRank;
    private Store.BuyableInfo _storeInfo;
    private TimeSpan _duration;
    private Picture? _texturePath;
    private Picture? _thumbnailPath;
    private Utils.LimitedTimeOffer _limitedTimeOffer;
    private bool _isLock;
    private LocalizationKey? _lockDesc;
    private bool _new;
    private string _startTime = "2019-01-01 00:00:00";
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    public Picture? Thumbnail => _thumbnailPath;

    /// What the tank is painted with.
    public Picture? Texture => _texturePath;

    public RankData? UnlockedRank
    {
        get => _overrides.UnlockedRankOverriden ? _overrides.UnlockedRank : _unlockedRank;
        set => (_overrides.UnlockedRank, _overrides.UnlockedRankOverriden) = (value, true);
    }

    /// A locked custom shows why instead of a price.
    public bool IsLock => _isLock;

    public string? LockDesc => _lockDesc?.GetLocalized();

    public bool IsNew
    {
        get => _new;
        set => _new = value;
    }

    public bool New
    {
        get => _overrides.New ?? _new;
        set => _overrides.New = value;
    }

    /// Before this time the lists hide it.
    public string StartTime
    {
        get => _overrides.StartTime ?? _startTime;
        set => _overrides.StartTime = value;
    }

    public Store.BuyableInfo BaseStoreInfo
    {
        get => _overrides.BaseStoreInfo ?? _storeInfo;
        set => _overrides.BaseStoreInfo = value;
    }

    public Store.BuyableInfo VipStoreInfo => BaseStoreInfo;

    public TankData.AttributesChange AttributesChange
    {
        get => _overrides.AttributesChange ?? _attributesChange;
        set => _overrides.AttributesChange = value;
    }

    /// How long it is rented.
    public TimeSpan Duration
    {
        get => _overrides.Duration ?? _duration;
        set => _overrides.Duration = value;
    }

    public string? StartDateStr
    {
        get => _limitedTimeOffer.StartDateStr;
        set => _limitedTimeOffer.StartDateStr = value;
    }

    public string? EndDateStr
    {
        get => _limitedTimeOffer.EndDateStr;
        set => _limitedTimeOffer.EndDateStr = value;
    }

    public bool IsLimitedTimeOffer => _limitedTimeOffer.IsLimitedTimeOffer;

    /// Whether it can be had now; what the player has stays valid.
    public bool IsValid => Bought || _limitedTimeOffer.IsValid;

    public TimeSpan RemainingTime => _limitedTimeOffer.RemainingTime;

    public bool Bought => App.UserProfile?.Inventory.OfData(this).Any() ?? false;

    public abstract Item CreateItem();

    public struct Overrides
    {
        public Store.BuyableInfo? BaseStoreInfo;
        public TankData.AttributesChange? AttributesChange;
        public RankData? UnlockedRank;
        public bool UnlockedRankOverriden;
        public TimeSpan? Duration;
        public bool? New;
        public string? StartTime;
    }
}
