using System.Collections;
using System.Globalization;
using Duskroll.Crates;
using Duskroll.Players;

namespace Duskroll.Garage;

/// <summary>How many units of each item the player holds. It never talks to the server.</summary>
public sealed partial class Inventory(Inventory.IItemComparer comparer) : ICollection<Inventory.IItem>
{
    private static readonly List<IItem> _none = [];

    private readonly Dictionary<IItem, int> _items = new(comparer);

    /// <summary>Raised after units of an item came in.</summary>
    public event Action<IItem>? Added;

    /// <summary>Raised after units of an item, or all of them, went out.</summary>
    public event Action<IItem>? Removed;

    public IItemComparer Comparer { get; } = comparer;

    /// <summary>Goes up with every change.</summary>
    public int Revision { get; private set; }

    public int Count => _items.Count;

    public bool IsReadOnly => false;

    /// <summary>Stores an amount as the server told it: past the limit, and without an event.</summary>
    public void Set(IItem item, int amount)
    {
        _items[item] = amount;
        Revision++;
    }

    /// <summary>Adds what fits below the item's limit; false when nothing does. A load from the server shows no notice.</summary>
    public bool Add(IItem item, int amount, bool init)
    {
        RequirePositive(amount);
        if (!CanAdd(item, 1))
            return false;
        var total = (int)Math.Min((long)GetAmount(item) + amount, item.Limit);
        // The newest item is the one that is held: what its coming sets in motion, like an expiry, counts for the entry.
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

    /// <summary>Takes units out; false, and nothing happens, when fewer are held.</summary>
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

    /// <summary>Drops an item whatever its amount.</summary>
    public bool RemoveAll(IItem item)
    {
        if (!_items.Remove(item))
            return false;
        Revision++;
        Removed?.Invoke(item);
        return true;
    }

    /// <summary>Takes one unit of every matching item and answers how many matched.</summary>
    [Unused]
    public int RemoveWhere(Predicate<IItem> match) => ForEach(FindAll(match), item => Remove(item, 1));

    /// <summary>Drops every matching item and answers how many there were.</summary>
    public int RemoveAllWhere(Predicate<IItem> match) => ForEach(FindAll(match), item => RemoveAll(item));

    /// <summary>The matching items, in a list of their own: whoever walks it may change the inventory.</summary>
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
