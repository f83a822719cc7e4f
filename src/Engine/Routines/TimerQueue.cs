namespace Duskroll.Engine.Routines;

/// <summary>A priority queue by time (binary heap) that supports removal. Items that are due at the same time come out in the order in
/// which they were added.</summary>
internal sealed class TimerQueue<T> where T : class, TimerQueue<T>.IEntry
{
    private readonly List<Entry> _heap = [];
    private long _added;

    /// <summary>An item that can be queued.</summary>
    public interface IEntry
    {
        /// <summary>Index in the heap; set by the queue.</summary>
        int Slot { get; set; }
    }

    public void Add(T item, double due)
    {
        _heap.Add(new(due, ++_added, item));
        Rise(_heap.Count - 1);
    }

    /// <summary>Removes and returns the first item if it is due.</summary>
    public bool TryTake(double now, out T item)
    {
        if (_heap.Count == 0 || _heap[0].Due > now)
        {
            item = null!;
            return false;
        }
        item = _heap[0].Item;
        RemoveAt(0);
        return true;
    }

    public void Remove(T item)
    {
        if (item.Slot < _heap.Count && _heap[item.Slot].Item == item)
            RemoveAt(item.Slot);
    }

    private void RemoveAt(int slot)
    {
        var last = _heap[^1];
        _heap.RemoveAt(_heap.Count - 1);
        if (slot == _heap.Count)
            return;
        Put(slot, last);
        Sink(slot);
        Rise(last.Item.Slot);
    }

    private void Rise(int slot)
    {
        var entry = _heap[slot];
        while (slot > 0 && entry.IsBefore(_heap[(slot - 1) / 2]))
        {
            Put(slot, _heap[(slot - 1) / 2]);
            slot = (slot - 1) / 2;
        }
        Put(slot, entry);
    }

    private void Sink(int slot)
    {
        var entry = _heap[slot];
        while (true)
        {
            var child = (2 * slot) + 1;
            if (child + 1 < _heap.Count && _heap[child + 1].IsBefore(_heap[child]))
                child++;
            if (child >= _heap.Count || !_heap[child].IsBefore(entry))
                break;
            Put(slot, _heap[child]);
            slot = child;
        }
        Put(slot, entry);
    }

    private void Put(int slot, Entry entry)
    {
        _heap[slot] = entry;
        entry.Item.Slot = slot;
    }

    private readonly record struct Entry(double Due, long Order, T Item)
    {
        public bool IsBefore(Entry other) => Due < other.Due || (Due == other.Due && Order < other.Order);
    }
}
