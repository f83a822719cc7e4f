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
    }

    public sealed class OrderException(OrderError error, object? buyerCantBuyReason) : Exception($"{error}: {buyerCantBuyReason}")
    {
        public OrderError Error { get; } = error;

        /// <summary>The obstacle reported by the buyer, for <see cref="OrderError.BuyerCantBuy"/>.</summary>
        public object? BuyerCantBuyReason { get; } = buyerCantBuyReason;

        public static implicit operator OrderError(OrderException exception) => exception.Error;
    }
}
