/*
 * Keeps items in _list and, once there are enough, their positions by id in _dict. Each change
 * first checks the id, then changes the list and last the index, so that a refused change leaves
 * both as they were. The index is kept from then on, even when the list shrinks. Because it stores
 * ids and positions, an item's id must not change while it is in the list, and a wrapped list must
 * be changed only through this class.
 */
using System.Collections;

namespace Duskroll.Core.Ids;

/// <summary>An ordered list with lookup by id, which rejects duplicate ids. Long lists have an index, short ones are searched.</summary>
public class UniquelyIdentifiedList<T> : IList<T>, IReadOnlyList<T> where T : IUniquelyIdentified
{
    /// <summary>
    /// A list that starts empty reaches this count with its tenth item; the check before the next
    /// insertion or replacement builds the index. A wrapped list of this length gets it at once.
    /// </summary>
    private const int DictionaryCreationThreshold = 10;

    private readonly IList<T> _list;
    private Dictionary<UniqueId, int>? _dict;

    /// <summary>Number of ids added while there is no index.</summary>
    private int _keyCount;

    public UniquelyIdentifiedList() => _list = [];

    /// <summary>Wraps a list or an array without copying it; copies other sequences.</summary>
    public UniquelyIdentifiedList(IEnumerable<T> items)
    {
        if (items is IList<T> list)
        {
            _list = list;
            if (list.Count >= DictionaryCreationThreshold)
                _dict = Index();
            else
                RefuseDuplicates();
            return;
        }
        _list = [];
        foreach (var item in items)
            Add(item);
    }

    public int Count => _list.Count;

    /// <summary>
    /// True for a wrapped array: adding and removing then throw, but the indexer can still replace
    /// items.
    /// </summary>
    public bool IsReadOnly => _list.IsReadOnly;

    public T this[int index]
    {
        get => _list[index];
        set
        {
            var old = _list[index];
            // Passing the index allows a new item with the id of the one it replaces.
            RequireUnique(value, index);
            _list[index] = value;
            // The old id must go before the new one is added. In the other order, replacing an
            // item by one with the same id would drop that id from the index.
            if (old != null)
                RemoveFromIndex(old);
            AddToIndex(value, index);
        }
    }

    public T this[UniqueId id]
    {
        get
        {
            var index = IndexOf(id);
            return index >= 0 ? _list[index] : throw new KeyNotFoundException(id.ToString());
        }
    }

    /// <summary>
    /// Returns T's default for an unknown id, where the indexer throws KeyNotFoundException.
    /// </summary>
    public T? Get(UniqueId id) => Get(id, default);

    public T? Get(UniqueId? id) => id is { } known ? Get(known) : default;

    public T? Get(UniqueId id, T? defaultItem)
    {
        var index = IndexOf(id);
        return index >= 0 ? _list[index] : defaultItem;
    }

    public int IndexOf(UniqueId id)
    {
        if (_dict != null)
            return _dict.TryGetValue(id, out var found) ? found : -1;
        for (var i = 0; i < _list.Count; i++)
        {
            if (_list[i].UniqueId == id)
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Only the id counts: another object with the same id is found too, and Remove would remove
    /// the stored one.
    /// </summary>
    public int IndexOf(T item) => IndexOf(item.UniqueId);

    public bool Contains(UniqueId id) => IndexOf(id) >= 0;

    public bool Contains(T item) => Contains(item.UniqueId);

    public void Add(T item) => Insert(_list.Count, item);

    public void Insert(int index, T item)
    {
        RequireUnique(item);
        _list.Insert(index, item);
        AddToIndex(item, index);
        // Items behind the new one have moved up by one. Inserting C at 0 before A and B gives C
        // 0, then A 1 and B 2.
        Renumber(index + 1);
    }

    public bool Remove(UniqueId id)
    {
        var index = IndexOf(id);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public bool Remove(T item) => Remove(item.UniqueId);

    public void RemoveAt(int index)
    {
        // Read before the removal, because its id is needed for the index afterwards.
        var item = _list[index];
        _list.RemoveAt(index);
        if (item != null)
            RemoveFromIndex(item);
        Renumber(index);
    }

    public void Clear()
    {
        _list.Clear();
        _dict?.Clear();
        _keyCount = 0;
    }

    public void CopyTo(T[] array, int arrayIndex) => _list.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => _list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Throws when another item has the same id. The item at index <paramref name="replaced"/> is ignored.</summary>
    private void RequireUnique(T item, int replaced = -1)
    {
        // Built before the change, while the positions still match the list.
        if (_dict == null && _keyCount == DictionaryCreationThreshold)
            _dict = Index();
        var holder = IndexOf(item.UniqueId);
        if (holder < 0 || holder == replaced)
            return;
        throw new ArgumentException(_dict == null
            ? $"Duplicated key: {item.UniqueId} > {item}"
            : $"An item with the same key has already been added. Key: {item.UniqueId}");
    }

    private void AddToIndex(T item, int index)
    {
        if (_dict == null)
            _keyCount++;
        else
            _dict[item.UniqueId] = index;
    }

    private void RemoveFromIndex(T item)
    {
        if (_dict == null)
            _keyCount--;
        else
            _dict.Remove(item.UniqueId);
    }

    private void Renumber(int from)
    {
        // Does nothing without an index, as IndexOf then searches the list itself.
        for (var i = from; _dict != null && i < _list.Count; i++)
            _dict[_list[i].UniqueId] = i;
    }

    private Dictionary<UniqueId, int> Index()
    {
        var index = new Dictionary<UniqueId, int>(_list.Count);
        // Dictionary.Add throws on a repeated id, which is how long wrapped lists refuse
        // duplicates.
        for (var i = 0; i < _list.Count; i++)
            index.Add(_list[i].UniqueId, i);
        return index;
    }

    private void RefuseDuplicates()
    {
        for (var i = 1; i < _list.Count; i++)
        {
            // There is no index yet, so IndexOf returns the first position of the id. With ids A,
            // B, A, the item at 2 is found at 0 and refused.
            if (IndexOf(_list[i].UniqueId) < i)
                throw new ArgumentException($"Duplicated key: {_list[i].UniqueId} > {_list[i]}");
        }
    }
}
