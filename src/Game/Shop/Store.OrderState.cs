namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>States of an order, in chronological order.</summary>
    public enum OrderState
    {
        RequestAck,
        WaitingAck,
        RequestPayment,
        WaitingPayment,
        PendingDelivery,
        Delivered,
        WillClaim,
        Claimed,
    }

    /// <summary>Why an item can't be bought, or why an order has failed.</summary>
    public enum OrderError
    {
        None,
        CurrencyNotAvailable,
        NotEnoughCurrency,
        NotAvailable,
        BuyerCantBuy,
        ClaimablePending,
        Canceled,
        AckMismatch,

        /// <summary>The server has refused a purchase that the game had already applied. Nothing was paid.</summary>
        Refused,
    }

    public sealed class OrderException(OrderError error, object? buyerCantBuyReason) : Exception($"{error}: {buyerCantBuyReason}")
    {
        public OrderError Error { get; } = error;

        /// <summary>The obstacle reported by the buyer, for <see cref="OrderError.BuyerCantBuy"/>.</summary>
        public object? BuyerCantBuyReason { get; } = buyerCantBuyReason;

        /// <summary>True when a payment with real money has failed, whose result the player has already seen.</summary>
        public bool IsFailedPayment { get; init; }

        public static implicit operator OrderError(OrderException exception) => exception.Error;
    }
}
