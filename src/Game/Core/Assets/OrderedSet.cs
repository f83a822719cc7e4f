/*
 * Stores each item twice: in a hash set for fast membership tests and in a list for order and
 * access by index. Both must hold the same items, so every change has to reach both. Adding costs
 * a hash lookup, while removing also searches the list.
 */
using System.Collections;

namespace Duskroll.Core.Assets;

/// <summary>A set that preserves insertion order.</summary>
public sealed class OrderedSet<T>(IEqualityComparer<T> comparer) : ICollection<T> where T : notnull
{
    private readonly HashSet<T> _members = new(comparer);
    private readonly List<T> _list = [];

    public OrderedSet() : this(EqualityComparer<T>.Default)
    {
    }

    public int Count => _list.Count;

    public bool IsReadOnly => false;

    public T this[int index] => _list[index];

    /// <summary>Returns false when the set contains the item already.</summary>
    public bool Add(T item)
    {
        if (!_members.Add(item))
            return false;
        _list.Add(item);
        return true;
    }

    void ICollection<T>.Add(T item) => Add(item);

    /// <summary>Returns the number of items that weren't in the set yet.</summary>
    public int AddRange(IEnumerable<T> items) => items.Count(Add);

    public bool Remove(T item)
    {
        if (!_members.Remove(item))
            return false;
        // Searches with the set's comparer, since the stored item may differ from the argument:
        // ignoring case, "ab" removes "AB". The index is valid because the set held the item.
        _list.RemoveAt(_list.FindIndex(i => _members.Comparer.Equals(i, item)));
        return true;
    }

    public int RemoveAll(Predicate<T> predicate)
    {
        var removed = _list.RemoveAll(predicate);
        // The list was filtered first, so the set is cut down to what is left in it.
        if (removed > 0)
            _members.IntersectWith(_list);
        return removed;
    }

    public void Clear()
    {
        _members.Clear();
        _list.Clear();
    }

    public bool Contains(T item) => _members.Contains(item);

    public void CopyTo(T[] array, int arrayIndex) => _list.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => _list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
