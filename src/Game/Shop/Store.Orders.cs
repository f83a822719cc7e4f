namespace Duskroll.Shop;

// Processing of orders.
public sealed partial class Store
{
    /// <summary>Paid orders of former profiles, for which the buying window may still wait.</summary>
    private readonly List<Order> _continued = [];

    /// <summary>Has the server confirm an order before the payment.</summary>
    public interface IAcknowledger
    {
        void Ack(Order order, IAckable ackable);
    }

    public static bool NeedAck(IBuyable buyable) => buyable is IAckable { Acked: false };

    [Unused]
    public Order Buy(IBuyable buyable, string? placement) => Buy(buyable, Currency.Unknown, placement, false);

    /// <summary>Creates an order, which is checked and charged in the next frame. An active coupon may replace the item by a cheaper
    /// copy.</summary>
    public Order Buy(IBuyable buyable, Currency currency, string? placement, bool showReward, int count = 1)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(count, 1);
        var buyer = _buyer ?? throw new InvalidOperationException("Nobody is signed in who could buy something");
        if (Couponfy(ref buyable, out var reduced))
            currency = reduced;
        var info = GetBuyableInfo(buyable);
        var order = new Order(buyable, currency == Currency.Unknown ? GetCurrency(buyable, info) : currency, placement, showReward)
        {
            Count = count,
            Info = info,
            Coupon = buyable is ICouponifiable { Couponified: true } ? buyer.DiscountCoupon : null,
        };
        buyer.Orders.Add(order);
        return order;
    }

    /// <summary>Advances the order through as many states as possible.</summary>
    public void UpdateOrder(Order order)
    {
        // Event handlers may call this again for the same order.
        if (order.IsUpdating)
            return;
        order.IsUpdating = true;
        try
        {
            while (!order.IsFinished && TakeStep(order))
            {
            }
        }
        finally
        {
            order.IsUpdating = false;
        }
    }

    /// <summary>Advances the order by one state. Returns whether it may advance further in this frame.</summary>
    private bool TakeStep(Order order)
    {
        switch (order.State)
        {
            case OrderState.RequestAck when NeedAck(order.Buyable):
                order.WaitAck();
                _acknowledger?.Ack(order, (IAckable)order.Buyable);
                return false;
            case OrderState.RequestAck:
                order.RequestPayment();
                return true;
            case OrderState.WaitingAck:
                if (!NeedAck(order.Buyable))
                    order.RequestPayment();
                return false;
            case OrderState.RequestPayment:
                if (CanPay(order, out var reason) is not OrderError.None and var error)
                {
                    order.Fault(error, reason);
                    return false;
                }
                order.WaitPayment();
                if (order.Currency == Currency.Iap)
                    StartPayment(order);
                return true;
            case OrderState.WaitingPayment:
                return TakePayment(order);
            case OrderState.PendingDelivery when _now >= order.DeliverTime:
                order.Deliver();
                return true;
            case OrderState.Delivered when order.AutoClaim:
                CompleteOrder(order);
                return false;
            default:
                return false;
        }
    }

    private bool TakePayment(Order order)
    {
        var (buyer, info) = (_buyer!, order.Info!.Value);
        var price = order.Price;
        switch (order.Currency)
        {
            case Currency.Soft:
                buyer.SoftCurrency -= price;
                break;
            case Currency.Hard:
                buyer.HardCurrency -= price;
                break;
            case Currency.Iap when !TakeTransaction(info.IapId):
                return false;
            case Currency.TechPoints:
                var points = buyer.GetTechPoints(order.Buyable);
                points.TechPoints -= price;
                break;
            case Currency.Token:
                buyer.SetTokenDataAmount(info.TokenCost!.id, -price);
                break;
            case Currency.MilitaryToken:
                buyer.MilitaryToken -= price;
                break;
        }
        buyer.MilitaryToken -= GetExtraTokens(order.Buyable, order.Currency);
        order.Coupon?.ExpireTime = _now;
        var deliverAt = _now + info.DeliveryTime;
        order.Buy(_now, CalculateDeliverTimeVip(deliverAt, deliverAt, _now), deliverAt);
        return true;
    }

    /// <summary>Continues the orders of a player's former profile. Those waiting for a payment with real money are moved to the new
    /// profile. Paid ones follow the server's record. All others are cancelled, since nothing has been charged.</summary>
    private void CarryOver(OrderCollection former, bool isSamePlayer)
    {
        foreach (var order in former.ToList())
        {
            if (order.IsFinished || !isSamePlayer)
                continue;
            if (order is { State: OrderState.WaitingPayment, Currency: Currency.Iap })
            {
                former.Release(order);
                order.IsCarriedOver = true;
                _buyer!.Orders.Add(order);
            }
            else if (order.State >= OrderState.PendingDelivery)
            {
                former.Release(order);
                // Nothing waits for orders from the server's record, and each would keep its former profile in memory.
                if (order.Info != null)
                    _continued.Add(order);
            }
        }
        foreach (var order in former.ToList())
            order.Fault(OrderError.Canceled, null);
        former.Clear();
        _continued.RemoveAll(static order => order.IsFinished);
        foreach (var order in _continued.ToList())
            ContinueAsRecorded(order);
    }

    private void ContinueAsRecorded(Order order)
    {
        var recorded = _buyer!.Orders.FirstOrDefault(other => other.UniqueId == order.UniqueId && order.UniqueId != default)
            ?? _buyer.Orders.WhichContainsAllClaimables(order.Buyable.Claimables).FirstOrDefault();
        if (recorded != null)
            recorded.OnFinished((Order other) => End(order, !other.IsFaulted));
        else
            // An order with an id that is missing in the record has been claimed. Without an id, the purchase may never have reached the
            // server.
            End(order, order.UniqueId != default || !_buyer.CanBuy(order.Buyable, out _));

        static void End(Order order, bool isClaimed)
        {
            if (isClaimed)
                order.Claim();
            else
                order.Fault(OrderError.Canceled, null);
        }
    }
}
