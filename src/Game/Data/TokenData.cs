/*
 * Describes one kind of token by its id, texts, picture and limit, with setters for the values
 * that can be changed at run time. Items are thin views: each keeps a reference to its record and
 * reads id, title and limit from it. GetItem asks the inventory of the current profile for the
 * item, and calls CreateItem when there is no profile.
 */
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>A kind of token that players collect and spend.</summary>
public abstract class TokenData : DataRecord, IItemData<TokenData, TokenData.Item>, IUniquelyIdentified, IOverridable, ITitled, IDescripted
{
    private UniqueId _uniqueId;
    private LocalizationKey? _title;
    private LocalizationKey? _description;
    private Picture? _thumbnail;
    private Tunable<string> _conversionType = new("");
    private Tunable<int> _conversionRates;
    /// <summary>
    /// Kept as text and parsed at each read of ResetTime, so a malformed value throws there and not
    /// when it is assigned.
    /// </summary>
    private Tunable<string> _resetTime = new("");
    private Tunable<int> _limit;

    public UniqueId UniqueId => _uniqueId;

    public virtual string Title => TextOf(_title);

    [Unused]
    public LocalizationKey? KeyTitle => _title;

    public string Description => TextOf(_description);

    [Unused]
    public LocalizationKey? DescriptionKey => _description;

    public Picture? Thumbnail => _thumbnail;

    [Unused]
    public string ConversionType
    {
        get => _conversionType.Value;
        set => _conversionType.Value = Utils.NullIfEmpty(value);
    }

    [Unused]
    public int ConversionRates
    {
        get => _conversionRates.Value;
        set => _conversionRates.Value = value;
    }

    [Unused]
    public string ResetTimestr
    {
        get => _resetTime.Value;
        set => _resetTime.Value = Utils.NullIfEmpty(value);
    }

    /// <summary>In server time.</summary>
    [Unused]
    public DateTime ResetTime => ServerDate.Parse(ResetTimestr) ?? throw new FormatException($"{ResetTimestr} is no date");

    /// <summary>Maximum amount that a player can have.</summary>
    public int Limit
    {
        get => _limit.Value;
        set => _limit.Value = value;
    }

    /// <summary>
    /// Override this in a kind of token with its own Item class, so that GetItem also returns that
    /// class when App.UserProfile is null.
    /// </summary>
    public virtual Item CreateItem() => new(this);

    /// <summary>Returns the player's item if he has one, otherwise a new one.</summary>
    public virtual Item GetItem() => App.UserProfile is { } profile ? profile.Inventory.FirstOrCreate(this) : CreateItem();

    public class Item(TokenData data) : IDataItem<TokenData, Item>, Inventory.IItem, IUniquelyIdentified, ITitled, Store.IClaimable
    {
        public TokenData Data { get; } = data;

        public int Limit => Data.Limit;

        /// <summary>
        /// The id of the kind of token, so two items made from the same record share it.
        /// </summary>
        public UniqueId UniqueId => Data.UniqueId;

        public virtual string Title => Data.Title;

        [Unused]
        public string Description => Data.Description;
    }
}
