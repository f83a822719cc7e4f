using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>What players read when something didn't work.</summary>
public static class Refusals
{
    public static string Describe(Exception error)
    {
        if (error is Store.OrderException order)
        {
            return order.Error switch
            {
                Store.OrderError.NotEnoughCurrency => Texts.TooLittle,
                Store.OrderError.NotAvailable or Store.OrderError.CurrencyNotAvailable => Texts.NotForSale,
                Store.OrderError.ClaimablePending => Texts.OnItsWay,
                _ => Texts.NotBought,
            };
        }
        if (error is RefusedException refused)
            return refused.Words.Length > 0 ? refused.Words : Texts.TryAgain;
        // The game ends while something is under way.
        if (error is not ObjectDisposedException)
            Log.Warning($"Something that the player asked for failed: {error.Message}");
        return Texts.TryAgain;
    }
}
