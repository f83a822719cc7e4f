namespace Duskroll.Shop;

public sealed partial class Store
{
    /// The stations of an order, in their order.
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

    /// Why a purchase may not start, or why an order failed.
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

        /// The buyer's own reason, when the buyer's rules refused the purchase.
        public object? BuyerCantBuyReason { get; } = buyerCantBuyReason;

        public static implicit operator OrderError(OrderException exception) => exception.Error;
    }
}
