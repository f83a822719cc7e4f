namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>A purchase from confirmation to claim. The task completes when the order is claimed, and faults with an
    /// <see cref="OrderException"/> when it fails.</summary>
    public sealed class Order : Task, IUniquelyIdentified
    {
        private Action<Order>? _stateChanged;
        private OrderState _state;
        private DateTime? _boughtTime;
        private DateTime? _deliverTimeNoVip;
        private DateTime? _claimedTime;

        public Order(IBuyable buyable, Currency currency, string? placement, bool showReward)
        {
            Buyable = buyable;
            Currency = currency;
            Placement = placement;
            ShowReward = showReward;
        }

        /// <summary>Creates a paid order from the server's record.</summary>
        public Order(IBuyable buyable, DateTime deliverTime, DateTime deliverTimeNoVip, DateTime boughtTime, DateTime? claimedTime)
        {
            Buyable = buyable;
            DeliverTime = deliverTime;
            _deliverTimeNoVip = deliverTimeNoVip;
            _boughtTime = boughtTime;
            _claimedTime = claimedTime;
            _state = claimedTime.HasValue ? OrderState.Claimed : OrderState.PendingDelivery;
            if (claimedTime.HasValue)
                Finish(true);
        }

        /// <summary>The order's id on the server; empty until the server has answered.</summary>
        public UniqueId UniqueId { get; set; }

        public Currency Currency { get; set; }

        public IBuyable Buyable { get; set; }

        /// <summary>Where in the game the purchase was started, for analytics.</summary>
        public string? Placement { get; }

        public bool ShowReward { get; }

        /// <summary>Number of copies bought.</summary>
        public int Count { get; init; } = 1;

        /// <summary>The prices that were shown and are charged; null for orders from the server's record.</summary>
        public BuyableInfo? Info { get; init; }

        /// <summary>The coupon that provides the discount. The payment uses it up.</summary>
        public IExpirableCoupon? Coupon { get; init; }

        /// <summary>Total price, in the order's currency.</summary>
        public int Price => Info is { } info ? GetPrice(Buyable, info, Currency).Value * Count : 0;

        /// <summary>Items without a delivery time are claimed automatically, also on the server.</summary>
        public bool AutoClaim => Info is { AutoClaim: true };

        /// <summary>The request that reports the purchase to the server; null when there is none.</summary>
        public Task? Answer { get; set; }

        /// <summary>The request that claims the order; null for automatic claims, and until <see cref="Answer"/> is there.</summary>
        public Task? ClaimAnswer { get; set; }

        /// <summary>Setting it raises the event. A claimed order is finished.</summary>
        public OrderState State
        {
            get => _state;
            set
            {
                if (_state == value)
                    return;
                _state = value;
                _stateChanged?.Invoke(this);
                if (value != OrderState.Claimed || IsFinished)
                    return;
                _stateChanged = null;
                Finish(true);
            }
        }

        /// <summary>Time of the payment. Like the other times in the past, it can only be set once.</summary>
        public DateTime? BoughtTime
        {
            get => _boughtTime;
            set => SetOnce(ref _boughtTime, value, "Can't change bought time");
        }

        public DateTime? DeliverTime { get; set; }

        public DateTime? DeliverTimeNoVip
        {
            get => _deliverTimeNoVip;
            set => SetOnce(ref _deliverTimeNoVip, value, "Can't change deliver time");
        }

        public DateTime? ClaimedTime
        {
            get => _claimedTime;
            set => SetOnce(ref _claimedTime, value, "Can't change claimed time");
        }

        /// <summary>True when VIP has shortened the delivery.</summary>
        public bool Vip => DeliverTimeNoVip > DeliverTime;

        /// <summary>True when the order was made before the profile was reloaded. The new profile may already include the
        /// purchase.</summary>
        public bool IsCarriedOver { get; internal set; }

        /// <summary>True while the store updates the order, to prevent recursion.</summary>
        internal bool IsUpdating { get; set; }

        [Unused]
        public bool Couponified => Buyable is ICouponifiable { Couponified: true };

        public Order OnStateChanged(Action<Order> listener)
        {
            _stateChanged += listener;
            return this;
        }

        public void WaitAck() => State = OrderState.WaitingAck;

        public void RequestPayment() => State = OrderState.RequestPayment;

        public void WaitPayment() => State = OrderState.WaitingPayment;

        public void Buy(DateTime now, DateTime deliverAt, DateTime deliverNoVipAt)
        {
            BoughtTime = now;
            DeliverTime = deliverAt;
            DeliverTimeNoVip = deliverNoVipAt;
            State = OrderState.PendingDelivery;
        }

        public void Deliver() => State = OrderState.Delivered;

        public void WillClaim(DateTime now)
        {
            ClaimedTime = now;
            State = OrderState.WillClaim;
        }

        public void Claim() => State = OrderState.Claimed;

        public void Fault(OrderError error, object? reason)
        {
            _stateChanged = null;
            Throw(new OrderException(error, reason)
            {
                IsFailedPayment = (State, Currency) == (OrderState.WaitingPayment, Currency.Iap),
            });
        }

        /// <summary>Returns a task that completes when the order reaches the state, and faults when the order does.</summary>
        public WaitTask WaitState(OrderState state) => new(this, state);

        public WaitTask WaitBought() => WaitState(OrderState.PendingDelivery);

        public override string ToString() =>
            $"{nameof(Order)} [Buyable={Buyable}, State={State}, Exception={Exception?.Message}, UniqueId={UniqueId}]";

        protected override bool ShouldObserveException(Exception error) =>
            error is not OrderException && base.ShouldObserveException(error);

        protected override void Dispose(bool disposing)
        {
            _stateChanged = null;
            base.Dispose(disposing);
        }

        private static void SetOnce(ref DateTime? field, DateTime? value, string refusal)
        {
            if (field.HasValue)
                throw new InvalidOperationException(refusal);
            field = value;
        }

        public sealed class WaitTask : Task
        {
            internal WaitTask(Order order, OrderState state)
            {
                Order = order;
                if (!order.IsFinished && order.State != state)
                {
                    order.OnStateChanged(o =>
                    {
                        if (o.State == state)
                            Complete();
                    });
                    order.OnFinished((Task _) => CopyResult());
                }
                else
                    CopyResult();
            }

            public Order Order { get; }

            public void Complete() => Finish(true);

            public void Fault(Exception exception) => Throw(exception);

            protected override bool ShouldObserveException(Exception error) =>
                error is not OrderException && base.ShouldObserveException(error);

            private void CopyResult()
            {
                if (Order.IsFaulted)
                    Fault(Order.Exception!);
                else
                    Complete();
            }
        }
    }
}
