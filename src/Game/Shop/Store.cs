using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Shop;

/// <summary>Sells items to the signed-in player. Purchases are orders, which are processed each frame. A run has one store; each new
/// profile becomes its buyer.</summary>
public sealed partial class Store : Component
{
    private readonly List<Order> _walked = [];
    private IBuyer? _buyer;
    private IAcknowledger? _acknowledger;
    private DateTime _now;
    private IBuyable? _currentBuyable;

    public Store() => App.Instance.Object.Add(this);

    public event Action<Order>? OrderAdded;

    /// <summary>Raised when an order was claimed or has failed.</summary>
    public event Action<Order>? OrderFinished;

    /// <summary>The item that is being claimed at the moment.</summary>
    public static IBuyable? CurrentBuyable
    {
        get => App.Store._currentBuyable;
        set => App.Store._currentBuyable = value;
    }

    /// <summary>Multipliers for the contents of <see cref="CurrentBuyable"/>.</summary>
    public static PackRates CurrentRates =>
        CurrentBuyable is PackItemData.Item pack ? GetRates(pack, App.Store.CurrentCurrency) : PackRates.Plain;

    /// <summary>Currency that <see cref="CurrentBuyable"/> was paid with.</summary>
    public Currency CurrentCurrency { get; set; }

    /// <summary>Sets the buyer. Open orders of the same player's former profile are continued.</summary>
    public void Initialize(IBuyer buyer, Dictionary<string, string> payload, IAcknowledger? acknowledger)
    {
        var former = _buyer;
        if (former != null)
        {
            former.Orders.Added -= OnBuyerOrderAdded;
            former.Orders.Finished -= OnBuyerOrderFinished;
        }
        (_buyer, _acknowledger, _now) = (buyer, acknowledger, App.ServerTime);
        buyer.Orders.Added += OnBuyerOrderAdded;
        buyer.Orders.Finished += OnBuyerOrderFinished;
        if (former != null && former != buyer)
            CarryOver(former.Orders, former.Id == buyer.Id);
        OpenBilling(payload);
    }

    protected override void OnFrame()
    {
        // The profile may have been replaced before the store is initialized with the new one.
        if (_buyer is not { } buyer || buyer != App.UserProfile)
            return;
        _now = App.ServerTime;
        _walked.AddRange(buyer.Orders);
        foreach (var order in _walked)
        {
            try
            {
                UpdateOrder(order);
            }
            catch (Exception e) when (e is not OutOfMemoryException)
            {
                Log.Error($"An order failed: {order}", e);
                order.Fault(OrderError.NotAvailable, e);
            }
        }
        _walked.Clear();
        buyer.Orders.RemoveFinished();
        buyer.Discounts.RemoveExpiredOffers();
        UpdateCoupons();
    }

    private void OnBuyerOrderAdded(Order order) => OrderAdded?.Invoke(order);

    private void OnBuyerOrderFinished(Order order)
    {
        OrderFinished?.Invoke(order);
        if (order.Currency == Currency.Iap)
            Host.Find<IClerk>()?.Confirm(order);
    }
}
