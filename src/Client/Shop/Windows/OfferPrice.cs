using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Current price of a pack, and its price without the discount.</summary>
public readonly record struct OfferPrice(Store.Currency Currency, int Price, int? Before, string Money, string MoneyBefore)
{
    /// <summary>The discount, from 0 to 1; 0 for prices in real money.</summary>
    public float Saving => Before > 0 ? 1 - ((float)Price / Before.Value) : 0;

    public static OfferPrice Of(PackItemData.Item pack)
    {
        // Avoids a division by zero at 100%. Larger values mean additional contents.
        var (store, off) = (App.Store, pack.PercentageOff is > 0 and < 100 ? pack.PercentageOff : 0);
        var (currency, info) = (store.GetSellingCurrency(pack), pack.StoreInfo);
        if (currency == Store.Currency.Iap)
            return new(currency, 0, null, store.GetPrice(info.IapId), off > 0 ? store.GetPrice(info.IapId, off) : "");
        var price = currency switch
        {
            Store.Currency.Hard => info.HardCurrency.Value,
            Store.Currency.Soft => info.SoftCurrency.Value,
            _ => 0,
        };
        return new(currency, price, off > 0 && price > 0 ? (int)decimal.Round(price / (1 - (off / 100m))) : null, "", "");
    }

    /// <summary>The price with a coupon or a sale, which sells <paramref name="reduced"/> in place of
    /// <paramref name="original"/>. The former price includes the player's other discounts.</summary>
    public static OfferPrice Of(PackItemData.Item reduced, PackItemData.Item original)
    {
        var (store, info, before) = (App.Store, reduced.StoreInfo, original.StoreInfo);
        return store.GetSellingCurrency(reduced) switch
        {
            Store.Currency.Iap => new(Store.Currency.Iap, 0, null, store.GetPrice(info.IapId), store.GetPrice(before.IapId)),
            Store.Currency.Hard => new(Store.Currency.Hard, info.HardCurrency.Value, before.HardCurrency.Value, "", ""),
            Store.Currency.Soft => new(Store.Currency.Soft, info.SoftCurrency.Value, before.SoftCurrency.Value, "", ""),
            var other => new(other, 0, null, "", ""),
        };
    }

    public void Show(PriceTag tag)
    {
        if (Currency == Store.Currency.Iap)
            tag.ShowMoney(Money, MoneyBefore);
        else
            tag.Show(Currency, Price, Before);
    }

    public void Show(PriceButton button)
    {
        if (Currency == Store.Currency.Iap)
            button.ShowMoney(Money, MoneyBefore);
        else
            button.ShowPrice(Currency, Price, Before);
    }
}
