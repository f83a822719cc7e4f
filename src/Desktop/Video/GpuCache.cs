/*
 * Keeps one GPU resource per key object with the frame of its last use. Callers ask TryGet and, on
 * a miss, create the item and Add it; both stamp the entry, and Evict disposes those with too old
 * a stamp. The cache owns its items, so callers must fetch them again instead of keeping them
 * across an Evict.
 */
using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Desktop.Video;

/// <summary>Cache of GPU resources for engine objects.</summary>
internal sealed class GpuCache<TKey, TItem> : IDisposable where TKey : class where TItem : IDisposable
{
    private readonly Dictionary<TKey, Entry> _entries = new(ReferenceEqualityComparer.Instance);
    private readonly List<TKey> _stale = [];

    public bool TryGet(TKey key, long frame, [MaybeNullWhen(false)] out TItem item)
    {
        if (!_entries.TryGetValue(key, out var entry))
        {
            item = default;
            return false;
        }
        entry.LastUsed = frame;
        item = entry.Item;
        return true;
    }

    /// <summary>
    /// Throws for a key that is already there, so TryGet must have failed before.
    /// </summary>
    public void Add(TKey key, TItem item, long frame) => _entries.Add(key, new Entry(item) { LastUsed = frame });

    /// <summary>Disposes resources that were last used before this frame.</summary>
    public void Evict(long oldest)
    {
        foreach (var (key, entry) in _entries)
        {
            // Evict(90) keeps an item used in frame 90 and drops one from frame 89.
            if (entry.LastUsed < oldest)
                _stale.Add(key);
        }
        foreach (var key in _stale)
        {
            _entries.Remove(key, out var entry);
            entry!.Item.Dispose();
        }
        _stale.Clear();
    }

    public void Dispose()
    {
        foreach (var entry in _entries.Values)
            entry.Item.Dispose();
        _entries.Clear();
    }

    private sealed class Entry(TItem item)
    {
        public TItem Item { get; } = item;

        public long LastUsed { get; set; }
    }
}
