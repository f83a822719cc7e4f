namespace Duskroll.Engine.Routines;

/// <summary>Things that wait for a time, the next one first; of two with the same time the one that was added first. However many
/// wait, a look at the next costs nothing, and a thing can be taken out early.</summary>
internal sealed class Timetable<T> where T : class, Timetable<T>.IEntry
{
    private readonly List<Entry> _heap = [];
    private long _added;

    /// <summary>What can stand in a timetable.</summary>
    public interface IEntry
    {
        /// <summary>The place in the table that the entry is in; the table keeps it.</summary>
        int Slot { get; set; }
    }

    public void Add(T item, double due)
    {
        _heap.Add(new(due, ++_added, item));
        Rise(_heap.Count - 1);
    }

    /// <summary>Takes out the next one, if its time has come.</summary>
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
