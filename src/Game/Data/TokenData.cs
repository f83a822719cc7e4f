using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Data;

/// A kind of token that players collect and spend.
public abstract class TokenData : DataRecord, IItemData<TokenData, TokenData.Item>, IUniquelyIdentified, IOverridable, ITitled, IDescripted
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private LocalizationKey? _description;
    private Picture? _thumbnail;
    private string _conversionType = "";
    private int _conversionRates;
    private string _resetTime = "";
    private int _limit;
    [NonSerialized]
    private Overrides _overrides;

    public UniqueId UniqueId => _uniqueId;

    public virtual string Title => TextOf(_title);

    public LocalizationKey? KeyTitle => _title;

    public string Description => TextOf(_description);

    public LocalizationKey? DescriptionKey => _description;

    public Picture? Thumbnail => _thumbnail;

    public string ConversionType
    {
        get => string.IsNullOrEmpty(_overrides.ConversionType) ? _conversionType : _overrides.ConversionType;
        set => _overrides.ConversionType = value;
    }

    public int ConversionRates
    {
        get => _overrides.ConversionRates ?? _conversionRates;
        set => _overrides.ConversionRates = value;
    }

    public string ResetTimestr
    {
        get => string.IsNullOrEmpty(_overrides.ResetTime) ? _resetTime : _overrides.ResetTime;
        set => _overrides.ResetTime = value;
    }

    /// By the server's clock.
    public DateTime ResetTime => ServerDate.Parse(ResetTimestr) ?? throw new FormatException($"{ResetTimestr} is no date");

    /// The most of them that a player holds.
    public int Limit
    {
        get => _overrides.Limit ?? _limit;
        set => _overrides.Limit = value;
    }

    public virtual Item CreateItem() => new(this);

    /// The item that the player already holds, else a new one.
    public virtual Item GetItem() => App.UserProfile is { } profile ? profile.Inventory.FirstOrCreate(this) : CreateItem();

    public struct Overrides
    {
        public string? ConversionType;
        public int? ConversionRates;
        public string? ResetTime;
        public int? Limit;
    }

    public class Item(TokenData data) : IDataItem<TokenData, Item>, Inventory.IItem, IUniquelyIdentified, ITitled, Store.IClaimable
    {
        public TokenData Data { get; } = data;

        public int Limit => Data.Limit;

        public UniqueId UniqueId => Data.UniqueId;

        public virtual string Title => Data.Title;

        public string Description => Data.Description;
    }
}
