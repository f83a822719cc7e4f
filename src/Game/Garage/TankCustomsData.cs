/*
 * Describes a pattern or decal that players can rent, and decides whether it is on offer. Release
 * date, lock and limited offer together decide IsSold, while IsValid also accepts an item the
 * player already owns. So an owned item whose offer has run out is valid but not sold. CreateItem
 * turns the shared record into a rental, and Bought looks in the player's inventory for rentals of
 * this record.
 */
using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>A pattern or decal: rented for a time, with a small bonus for the tank that wears it.</summary>
public abstract partial class TankCustomsData :
    DataRecord, IUniquelyIdentified, IItemData<TankCustomsData, TankCustomsData.Item>, IOverridable, RankData.IUnlockable, IThumbnail,
    ITitled
{
    private LocalizationKey? _title;
    private UniqueId _uniqueId;
    private Tunable<TankData.AttributesChange> _attributesChange = new(TankData.AttributesChange.One);
    private Tunable<RankData?> _unlockedRank;
    private Tunable<Store.BuyableInfo> _storeInfo;
    private Tunable<TimeSpan> _duration;
    private Picture? _texturePath;
    private Picture? _thumbnailPath;
    /// <summary>
    /// Holds both ends of the offer: StartDateStr and EndDateStr write into it, and IsSold, IsValid
    /// and RemainingTime are worked out from it.
    /// </summary>
    private Utils.LimitedTimeOffer _limitedTimeOffer;
    private bool _isLock;
    private LocalizationKey? _lockDesc;
    private Tunable<bool> _new;
    private Tunable<string> _startTime = new("2019-01-01 00:00:00");

    public UniqueId UniqueId => _uniqueId;

    public string Title => TextOf(_title);

    public string TitleZhs => ChineseTextOf(_title);

    public Picture? Thumbnail => _thumbnailPath;

    /// <summary>Texture for the tank's paint.</summary>
    public Picture? Texture => _texturePath;

    public RankData? UnlockedRank
    {
        get => _unlockedRank.Value;
        set => _unlockedRank.Replace(value);
    }

    /// <summary>Locked items show a reason instead of a price.</summary>
    public bool IsLock => _isLock;

    /// <summary>
    /// Null when the record has no lock description, whether or not it is locked.
    /// </summary>
    public string? LockDesc => _lockDesc?.GetLocalized();

    /// <summary>
    /// Works on the BuiltIn side of the tunable, whereas New works on its Value, so the two are not
    /// interchangeable.
    /// </summary>
    public bool IsNew
    {
        get => _new.BuiltIn;
        set => _new.BuiltIn = value;
    }

    [Unused]
    public bool New
    {
        get => _new.Value;
        set => _new.Value = value;
    }

    /// <summary>Release date; hidden before it.</summary>
    [AllowNull]
    public string StartTime
    {
        get => _startTime.Value;
        set => _startTime.Value = value;
    }

    /// <summary>
    /// Parses the text again at each call and compares it with the server's time, not the device's.
    /// An item is released from the exact moment of StartTime onwards.
    /// </summary>
    public bool IsReleased => !(ServerDate.Parse(StartTime) > App.ServerTime);

    /// <summary>Whether players of its rank can rent it now.</summary>
    public bool IsSold => IsReleased && !IsLock && _limitedTimeOffer.IsValid;

    public Store.BuyableInfo BaseStoreInfo
    {
        get => _storeInfo.Value;
        set => _storeInfo.Value = value;
    }

    [Unused]
    public Store.BuyableInfo VipStoreInfo => BaseStoreInfo;

    public TankData.AttributesChange AttributesChange
    {
        get => _attributesChange.Value;
        set => _attributesChange.Value = value;
    }

    /// <summary>Rental time.</summary>
    public TimeSpan Duration
    {
        get => _duration.Value;
        set => _duration.Value = value;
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

    /// <summary>False for an expired limited offer, unless the player owns the item.</summary>
    public bool IsValid => Bought || _limitedTimeOffer.IsValid;

    public TimeSpan RemainingTime => _limitedTimeOffer.RemainingTime;

    /// <summary>
    /// False while no profile is loaded, so IsValid then depends on the offer alone.
    /// </summary>
    public bool Bought => App.UserProfile?.Inventory.OfData(this).Any() ?? false;

    /// <summary>
    /// Lets callers such as TankCustomsFactoryData make the right kind of item without knowing
    /// whether the record is a pattern or a decal.
    /// </summary>
    public abstract Item CreateItem();
}
