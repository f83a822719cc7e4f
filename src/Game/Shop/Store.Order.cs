namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>A purchase on its way from the acknowledgement to the claim. As a task it ends when it is claimed, and faults
    /// with an <see cref="OrderException"/> when it fails.</summary>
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

        /// <summary>An order that the server already holds: paid, and waiting for its delivery.</summary>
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

        /// <summary>The server's id of the order; empty until the server told it.</summary>
        public UniqueId UniqueId { get; set; }

        public Currency Currency { get; set; }

        public IBuyable Buyable { get; set; }

        /// <summary>Where in the game the purchase started.</summary>
        public string? Placement { get; }

        public bool ShowReward { get; }

        /// <summary>How many of it were bought at once.</summary>
        public int Count { get; init; } = 1;

        /// <summary>The price list that was shown, and is charged. Orders that come from the server's record have none.</summary>
        public BuyableInfo? Info { get; init; }

        /// <summary>The coupon that made it cheaper, and is used up by the payment.</summary>
        public IExpirableCoupon? Coupon { get; init; }

        /// <summary>What was paid for all of it, in the order's currency.</summary>
        public int Price => Info is { } info ? GetPrice(Buyable, info, Currency).Value * Count : 0;

        /// <summary>What needs no time to deliver is claimed at once, and the server knows that.</summary>
        public bool AutoClaim => Info is { AutoClaim: true };

        /// <summary>Ends when the server has said what it thinks of the purchase; none for what it isn't asked.</summary>
        public Task? Answer { get; set; }

        /// <summary>Setting it tells the listeners; a claimed order is finished.</summary>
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

        /// <summary>When the payment was taken; it can be set once, like the other times of the past.</summary>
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

        /// <summary>Whether VIP shortened the delivery.</summary>
        public bool Vip => DeliverTimeNoVip > DeliverTime;

        /// <summary>It was ordered by a profile before this one, which may hold already what is paid now.</summary>
        public bool IsCarriedOver { get; internal set; }

        /// <summary>Somebody takes it further right now.</summary>
        internal bool IsUnderWay { get; set; }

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
            Throw(new OrderException(error, reason));
        }

        /// <summary>A task that ends when the order reaches the state, or ends itself.</summary>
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
                    order.OnFinished((Task _) => Follow());
                }
                else
                    Follow();
            }

            public Order Order { get; }

            public void Complete() => Finish(true);

            public void Fault(Exception exception) => Throw(exception);

            protected override bool ShouldObserveException(Exception error) =>
                error is not OrderException && base.ShouldObserveException(error);

            private void Follow()
            {
                if (Order.IsFaulted)
                    Fault(Order.Exception!);
                else
                    Complete();
            }
        }
    }
}
