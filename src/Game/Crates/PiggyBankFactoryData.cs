/*
 * Turns the amounts of an injected currency change into a claimable item. InjectData has to run
 * before the item is created, because the item copies the amounts in its constructor.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Crates;

/// <summary>Grants the content of a sold piggy bank.</summary>
public sealed class PiggyBankFactoryData : ClaimableFactoryInjectableData, IItemData<PiggyBankFactoryData, PiggyBankFactoryData.Item>
{
    [NonSerialized]
    private LocalProfile.ICurrencyChange? _currencyChange;

    public override Type GetInjectDataType => typeof(LocalProfile.ICurrencyChange);

    /// <summary>
    /// A change of another kind is ignored and leaves the former one in place.
    /// </summary>
    public override void InjectData(LocalProfile.IProfileChange change) =>
        _currencyChange = change as LocalProfile.ICurrencyChange ?? _currencyChange;

    public Item CreateItem() => new(this);

    /// <summary>
    /// Being an iterator, it creates the item only when enumerated, and a new one each time; the
    /// amounts are those injected by then.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>Keeps the amount at the time of the sale, whatever is deposited later.</summary>
    public sealed class Item(PiggyBankFactoryData data)
        : IDataItem<PiggyBankFactoryData, Item>, Store.IClaimable, LocalProfile.ICurrencyChange
    {
        public PiggyBankFactoryData Data { get; } = data;

        /// <summary>
        /// 0 when nothing was injected.
        /// </summary>
        public int SoftCurrency { get; } = data._currencyChange?.SoftCurrency ?? 0;

        public int HardCurrency { get; } = data._currencyChange?.HardCurrency ?? 0;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
