/*
 * Describes a grant of two currencies and hands it out as a claimable. GetClaimables yields one
 * Item from CreateItem, which serves both as the claimable and as the change to the player's
 * profile. The amounts stay in the factory, so an Item made before an override grants the new
 * amounts.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants soft and hard currency.</summary>
public sealed class CurrencyFactoryData
    : ClaimableFactoryData, IItemData<CurrencyFactoryData, CurrencyFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private Tunable<int> _softCurrency;
    private Tunable<int> _hardCurrency;

    public int SoftCurrency
    {
        get => _softCurrency.Value;
        set => _softCurrency.Value = value;
    }

    public int HardCurrency
    {
        get => _hardCurrency.Value;
        set => _hardCurrency.Value = value;
    }

    /// <summary>
    /// The text receives the soft amount first and the hard amount second, both formatted for the
    /// current culture; its placeholders must keep that order. Without a key the title is empty.
    /// </summary>
    public string Title => TextOf(_title, Number(SoftCurrency), Number(HardCurrency));

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        // Each enumeration makes a new item, even when both amounts are 0.
        yield return CreateItem();
    }

    public override string ToString() => $"{base.ToString()} [SoftCurrency={SoftCurrency}, HardCurrency={HardCurrency}]";

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(CurrencyFactoryData data)
        : IDataItem<CurrencyFactoryData, Item>, Store.IClaimable, LocalProfile.ICurrencyChange
    {
        public CurrencyFactoryData Data { get; } = data;

        public int SoftCurrency => Data.SoftCurrency;

        public int HardCurrency => Data.HardCurrency;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
