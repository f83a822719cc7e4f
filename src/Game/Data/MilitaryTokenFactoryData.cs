using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants military tokens.
public sealed class MilitaryTokenFactoryData : ClaimableFactoryData, IItemData<MilitaryTokenFactoryData, MilitaryTokenFactoryData.Item>, IOverridable
{
    private int _militaryToken;
    [NonSerialized]
    private Overrides _overrides;

    public int MilitaryToken
    {
        get => _overrides.MilitaryToken ?? _militaryToken;
        set => _overrides.MilitaryToken = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public int? MilitaryToken;
    }

    /// Answers from the factory when it is read, overrides included.
    public sealed class Item(MilitaryTokenFactoryData data) : IDataItem<MilitaryTokenFactoryData, Item>, Store.IClaimable, LocalProfile.IMilitaryChange
    {
        public MilitaryTokenFactoryData Data { get; } = data;

        public int MilitaryToken => Data.MilitaryToken;
    }
}
