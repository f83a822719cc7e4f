using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants one more change of the nickname.
public sealed class NicknameFactoryData : ClaimableFactoryData, IItemData<NicknameFactoryData, NicknameFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private LocalProfile.NicknameChange _nicknameChange;
    [NonSerialized]
    private Overrides _overrides;

    public LocalProfile.NicknameChange NicknameChange
    {
        get => _overrides.NicknameChange ?? _nicknameChange;
        set => _overrides.NicknameChange = value;
    }

    public string Title => TextOf(_title);

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public LocalProfile.NicknameChange? NicknameChange;
    }

    /// Answers from the factory when it is read, overrides included.
    public sealed class Item(NicknameFactoryData data) : IDataItem<NicknameFactoryData, Item>, Store.IClaimable, LocalProfile.INicknameChange
    {
        public NicknameFactoryData Data { get; } = data;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
