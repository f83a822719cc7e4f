using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Shop;

/// <summary>Sells to the signed-in player. Each purchase is an order, which every frame takes as far as it gets. There is one store
/// a run; with each profile it gets a new buyer.</summary>
public sealed partial class Store : Component
{
    private readonly List<Order> _walked = [];
    private IBuyer? _buyer;
    private IAcknowledger? _acknowledger;
    private DateTime _now;
    private IBuyable? _currentBuyable;

    public Store() => App.Instance.Object.Add(this);

    public event Action<Order>? OrderAdded;

    /// <summary>An order was claimed, or has failed.</summary>
    public event Action<Order>? OrderFinished;

    /// <summary>What is being claimed, while its buyer takes it over.</summary>
    public static IBuyable? CurrentBuyable
    {
        get => App.Store._currentBuyable;
        set => App.Store._currentBuyable = value;
    }

    /// <summary>How often its contents count.</summary>
    public static PackRates CurrentRates =>
        CurrentBuyable is PackItemData.Item pack ? GetRates(pack, App.Store.CurrentCurrency) : PackRates.Plain;

    /// <summary>What it was paid with.</summary>
    public Currency CurrentCurrency { get; set; }

    /// <summary>Sells to this buyer from now on. What the former profile of the same player had under way goes on with him.</summary>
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
        // Until the store is told of a new profile, the former one's money is nobody's.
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
