using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Current price of a pack, and its price without the discount.</summary>
public readonly record struct OfferPrice(Store.Currency Currency, int Price, int? Before, string Money, string MoneyBefore)
{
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
