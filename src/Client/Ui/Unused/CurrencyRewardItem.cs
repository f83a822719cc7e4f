using Duskroll.Shop;
using Duskroll.Ui.Widgets;

namespace Duskroll.Ui.Unused;

/// <summary>Silver or gold in a list of rewards.</summary>
public sealed class CurrencyRewardItem : Amount
{
    public void SetUp(Store.Currency currency, int amount)
    {
        Icon = GetIcon(currency == Store.Currency.Hard ? Store.Currency.Hard : Store.Currency.Soft);
        Text = $"x{amount}";
    }
}
