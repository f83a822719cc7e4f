/*
 * Keeps a buyer's orders in a set and passes their state changes and completion on as events of
 * the whole collection. Adding an order subscribes to it once, and every later notification goes
 * through Raise, which drops those of orders no longer in the set. Orders leave either through
 * Remove, which disposes them, or through Release, which leaves them running so that another
 * collection can take them over.
 */
using System.Collections;

namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>A buyer's orders.</summary>
    public sealed class OrderCollection(IEqualityComparer<IClaimable> claimableComparer) : ICollection<Order>
    {
        private readonly HashSet<Order> _orders = [];

        public event Action<Order>? Added;

        public event Action<Order>? Removed;

        public event Action<Order>? StateChanged;

        public event Action<Order>? Finished;

        /// <summary>Increases with every change, including those of an order's state.</summary>
        public int Revision { get; private set; }

        public int Count => _orders.Count;

        public bool IsReadOnly => false;

        public bool Add(Order order)
        {
            if (!_orders.Add(order))
                return false;
            Revision++;
            // The lambda reads the event when it runs, so listeners that subscribe after the order
            // was added are still called.
            order.OnStateChanged(o => Raise(o, StateChanged));
            order.OnFinished((Order o) => Raise(o, Finished));
            Added?.Invoke(order);
            return true;
        }

        void ICollection<Order>.Add(Order item) => Add(item);

        public bool Remove(Order order)
        {
            if (!_orders.Remove(order))
                return false;
            Revision++;
            order.Dispose();
            Removed?.Invoke(order);
            return true;
        }

        /// <summary>Removes an order without disposing it.</summary>
        internal void Release(Order order)
        {
            // The order keeps its callbacks to this collection, but Raise ignores them from now
            // on. Removed isn't raised.
            if (_orders.Remove(order))
                Revision++;
        }

        /// <summary>Removes all matching orders and returns their number.</summary>
        public int RemoveWhere(Predicate<Order> match)
        {
            // Matches are collected first, because Remove changes the set and runs handlers that
            // may change it too.
            List<Order>? matching = null;
            foreach (var order in _orders)
            {
                if (match(order))
                    (matching ??= []).Add(order);
            }
            matching?.ForEach(order => Remove(order));
            return matching?.Count ?? 0;
        }

        public int RemoveFinished() => RemoveWhere(static order => order.IsFinished);

        public void Clear() => RemoveWhere(static _ => true);

        public bool Contains(Order item) => _orders.Contains(item);

        public void CopyTo(Order[] array, int arrayIndex) => _orders.CopyTo(array, arrayIndex);

        public IEnumerator<Order> GetEnumerator() => _orders.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public IEnumerable<Order> WhichContainsAnyClaimables(IEnumerable<IClaimable> claimables) =>
            _orders.Where(o => o.Buyable.Claimables.Intersect(claimables, claimableComparer).Any());

        /// <summary>
        /// The contents must be equal as sets, regardless of sequence and duplicates: an order with
        /// A and B matches B, A, A, but not A alone.
        /// </summary>
        public IEnumerable<Order> WhichContainsAllClaimables(IEnumerable<IClaimable> claimables) =>
            _orders.Where(o => o.Buyable.Claimables.ToHashSet(claimableComparer).SetEquals(claimables));

        [Unused]
        public IEnumerable<Order> WhichContainsAnyClaimablesOfType<T>() =>
            _orders.Where(o => o.Buyable.Claimables.OfType<T>().Any());

        private void Raise(Order order, Action<Order>? listeners)
        {
            if (!_orders.Contains(order))
                return;
            // Counts before the listeners run, so they see the new revision. A claim counts twice,
            // for the state and for the finish.
            Revision++;
            listeners?.Invoke(order);
        }

        public override string ToString() => $"{nameof(OrderCollection)} [{string.Join(",", _orders)}]";
    }
}
