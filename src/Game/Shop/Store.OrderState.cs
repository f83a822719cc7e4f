namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>The stations of an order, in their order.</summary>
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

    /// <summary>Why a purchase may not start, or why an order failed.</summary>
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

        /// <summary>The buyer's own reason, when the buyer's rules refused the purchase.</summary>
        public object? BuyerCantBuyReason { get; } = buyerCantBuyReason;

        public static implicit operator OrderError(OrderException exception) => exception.Error;
    }
}
