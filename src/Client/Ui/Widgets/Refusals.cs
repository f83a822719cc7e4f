using System.Diagnostics.CodeAnalysis;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>Texts for failed or refused requests.</summary>
public static class Refusals
{
    /// <summary>False when the player has cancelled the request himself, and for failed payments with real money, whose result is shown
    /// anyway.</summary>
    public static bool ShouldShow([NotNullWhen(true)] Exception? error) =>
        error is not (null or OperationCanceledException or Store.OrderException { Error: Store.OrderError.Canceled }
            or Store.OrderException { IsFailedPayment: true });

    public static string Describe(Exception error)
    {
        if (error is Store.OrderException order)
        {
            return order.Error switch
            {
                Store.OrderError.NotEnoughCurrency => Texts.TooLittle,
                Store.OrderError.NotAvailable or Store.OrderError.CurrencyNotAvailable => Texts.NotForSale,
                Store.OrderError.ClaimablePending => Texts.OnItsWay,
                Store.OrderError.BuyerCantBuy when order.BuyerCantBuyReason is LocalProfile.CantBuyReason.AlreadyOnInventory =>
                    Shop.Texts.NoRoomForMore,
                _ => Texts.NotBought,
            };
        }
        if (error is RefusedException refused)
            return refused.Words.Length > 0 ? refused.Words : Texts.TryAgain;
        // Expected when the game is closed during a request.
        if (error is not ObjectDisposedException)
            Log.Warning($"Request of the player failed: {error.Message}");
        // The server may have carried out a request whose answer was lost.
        return error is LostAnswerException ? Texts.LineBroke : Texts.TryAgain;
    }
}
