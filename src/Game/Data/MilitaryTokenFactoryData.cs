/*
 * Turns a configured amount of military tokens into something claimable. Each enumeration of
 * GetClaimables creates one new Item, which holds a reference to this factory instead of a copy of
 * the number. Setting MilitaryToken therefore also changes what items created earlier report.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants military tokens.</summary>
public sealed class MilitaryTokenFactoryData
    : ClaimableFactoryData, IItemData<MilitaryTokenFactoryData, MilitaryTokenFactoryData.Item>, IOverridable
{
    private Tunable<int> _militaryToken;

    public int MilitaryToken
    {
        get => _militaryToken.Value;
        set => _militaryToken.Value = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(MilitaryTokenFactoryData data)
        : IDataItem<MilitaryTokenFactoryData, Item>, Store.IClaimable, LocalProfile.IMilitaryChange
    {
        public MilitaryTokenFactoryData Data { get; } = data;

        public int MilitaryToken => Data.MilitaryToken;
    }
}
