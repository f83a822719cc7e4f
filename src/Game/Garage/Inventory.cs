using System.Collections;
using System.Globalization;
using Duskroll.Crates;
using Duskroll.Players;

namespace Duskroll.Garage;

/// <summary>The player's items with their amounts. Local only: changes aren't sent to the server.</summary>
public sealed partial class Inventory(Inventory.IItemComparer comparer) : ICollection<Inventory.IItem>
{
    private static readonly List<IItem> _none = [];

    private readonly Dictionary<IItem, int> _items = new(comparer);

    /// <summary>Raised when the amount of an item has increased.</summary>
    public event Action<IItem>? Added;

    /// <summary>Raised when the amount of an item has decreased.</summary>
    public event Action<IItem>? Removed;

    public IItemComparer Comparer { get; } = comparer;

    /// <summary>Increases with every change.</summary>
    public int Revision { get; private set; }

    public int Count => _items.Count;

    public bool IsReadOnly => false;

    /// <summary>Sets an amount from the server, without limit and event.</summary>
    public void Set(IItem item, int amount)
    {
        _items[item] = amount;
        Revision++;
    }

    /// <summary>Adds an amount up to the item's limit; returns false when the limit is reached already. <paramref name="init"/> suppresses
    /// the announcement of season coins.</summary>
    public bool Add(IItem item, int amount, bool init)
    {
        RequirePositive(amount);
        if (!CanAdd(item, 1))
            return false;
        var total = (int)Math.Min((long)GetAmount(item) + amount, item.Limit);
        // Replaces the key, since the newest item's properties, such as its expiry, apply to the entry.
        _items.Remove(item);
        _items[item] = total;
        Revision++;
        if (!init && item is IntegralTokenData.Item && App.IntegralShopManager is { IsUnlcokActive: true })
            App.GameEvents?.NotificaIntegralTokenCurrencyReward(amount);
        Added?.Invoke(item);
        return true;
    }

    public bool Add(IItem item, bool init) => Add(item, 1, init);

    [Unused]
    public bool Add(IItemPack pack) => Add(pack.Item, pack.Amount, false);

    void ICollection<IItem>.Add(IItem item) => Add(item, 1, false);

    public bool CanAdd(IItem item, int amount) => (long)GetAmount(item) + amount <= item.Limit;

    [Unused]
    public bool CanAdd(IItemPack pack) => CanAdd(pack.Item, pack.Amount);

    public bool CanAdd(IItemCard card) => CanAdd(card.Item, card.Amount);

    public int GetAmount(IItem item) => _items.GetValueOrDefault(item);

    public bool Contains(IItem? item) => item != null && _items.ContainsKey(item);

    /// <summary>Removes an amount; returns false without any change when there is too little.</summary>
    public bool Remove(IItem item, int amount)
    {
        RequirePositive(amount);
        var left = GetAmount(item) - amount;
        if (left < 0)
            return false;
        if (left == 0)
            _items.Remove(item);
        else
            _items[item] = left;
        Revision++;
        Removed?.Invoke(item);
        return true;
    }

    public bool Remove(IItem item) => Remove(item, 1);

    public bool TryRemove(IItem? item, int amount) => item != null && Remove(item, amount);

    /// <summary>Removes an item completely.</summary>
    public bool RemoveAll(IItem item)
    {
        if (!_items.Remove(item))
            return false;
        Revision++;
        Removed?.Invoke(item);
        return true;
    }

    /// <summary>Removes one unit of each matching item and returns their number.</summary>
    [Unused]
    public int RemoveWhere(Predicate<IItem> match) => ForEach(FindAll(match), item => Remove(item, 1));

    /// <summary>Removes each matching item completely and returns their number.</summary>
    public int RemoveAllWhere(Predicate<IItem> match) => ForEach(FindAll(match), item => RemoveAll(item));

    /// <summary>Returns a copy, so that the inventory can be changed while enumerating.</summary>
    public IReadOnlyList<IItem> FindAll(Predicate<IItem> match)
    {
        List<IItem>? matching = null;
        foreach (var item in _items.Keys)
        {
            if (match(item))
                (matching ??= []).Add(item);
        }
        return matching ?? _none;
    }

    public void Clear() => RemoveAllWhere(_ => true);

    public void CopyTo(IItem[] array, int arrayIndex) => _items.Keys.CopyTo(array, arrayIndex);

    public IEnumerator<IItem> GetEnumerator() => _items.Keys.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture, $"{nameof(Inventory)} [{string.Join(",", _items.Select(i => $"{i.Key} ({i.Value})"))}]");

    private static int ForEach(IReadOnlyList<IItem> items, Action<IItem> change)
    {
        foreach (var item in items)
            change(item);
        return items.Count;
    }

    private static void RequirePositive(int amount)
    {
        if (amount < 1)
            throw new ArgumentOutOfRangeException("Amount must be greater than zero", (Exception?)null);
    }
}
