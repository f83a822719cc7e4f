/*
 * Offers a configured nickname change as something claimable, with a localized title. Each
 * enumeration of GetClaimables creates one new Item that refers back to this factory.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants a nickname change.</summary>
public sealed class NicknameFactoryData
    : ClaimableFactoryData, IItemData<NicknameFactoryData, NicknameFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private Tunable<LocalProfile.NicknameChange> _nicknameChange;

    public LocalProfile.NicknameChange NicknameChange
    {
        get => _nicknameChange.Value;
        set => _nicknameChange.Value = value;
    }

    public string Title => TextOf(_title);

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(NicknameFactoryData data)
        : IDataItem<NicknameFactoryData, Item>, Store.IClaimable, LocalProfile.INicknameChange
    {
        /// <summary>
        /// The way to the change itself: the item declares no member for it, so it is read as
        /// Data.NicknameChange.
        /// </summary>
        public NicknameFactoryData Data { get; } = data;

        /// <summary>
        /// Uses the record's key instead of the localized title, so the text is the same in all
        /// languages.
        /// </summary>
        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
