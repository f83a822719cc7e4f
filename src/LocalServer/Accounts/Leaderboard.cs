/*
 * Keeps standings in a list of sorted chunks which, read one after the other, give the whole
 * ranking, so that an insertion or removal shifts entries of one chunk only. Add, Remove and
 * CountBefore find their position through Locate, which searches the chunks' last entries and then
 * a single chunk. Add and Remove leave no chunk empty, and Locate depends on that.
 */
namespace Duskroll.LocalServer.Accounts;

/// <summary>One leaderboard, sorted by score, then by id. It is stored in chunks, so that finding a place among a hundred thousand is
/// fast.</summary>
internal sealed class Leaderboard
{
    private const int ChunkSize = 1000;

    private static readonly Comparer<Standing> _order = Comparer<Standing>.Create(static (one, other) =>
        one.Score != other.Score ? other.Score.CompareTo(one.Score) : one.PublicId.CompareTo(other.PublicId));

    private readonly List<List<Standing>> _chunks = [];

    public bool IsEmpty => _chunks.Count == 0;

    public void Add(Standing standing)
    {
        if (IsEmpty)
            _chunks.Add([]);
        var (within, before) = Locate(standing);
        var full = _chunks[within];
        full.Insert(before, standing);
        if (full.Count <= ChunkSize)
            return;
        // At 1001 entries, the first 500 stay and the other 501 become the next chunk. They are
        // copied before they are cut off.
        _chunks.Insert(within + 1, full.GetRange(ChunkSize / 2, full.Count - (ChunkSize / 2)));
        full.RemoveRange(ChunkSize / 2, full.Count - (ChunkSize / 2));
    }

    /// <summary>The entry has to exist.</summary>
    public void Remove(Standing standing)
    {
        var (part, place) = Locate(standing);
        _chunks[part].RemoveAt(place);
        // An empty chunk has no last entry for Locate to compare with.
        if (_chunks[part].Count == 0)
            _chunks.RemoveAt(part);
    }

    public int CountBefore(Standing standing)
    {
        var (part, place) = Locate(standing);
        return _chunks.Take(part).Sum(static before => before.Count) + place;
    }

    public List<Standing> Page(int first, int count)
    {
        var page = new List<Standing>();
        foreach (var part in _chunks)
        {
            if (page.Count == count)
                break;
            if (first < part.Count)
                page.AddRange(part.Skip(first).Take(count - page.Count));
            // For first = 1500 and chunks of 1000, the first chunk is skipped, and 500 is left to
            // skip in the second.
            first = Math.Max(0, first - part.Count);
        }
        return page;
    }

    /// <summary>Chunk and index of an entry, or where it would be inserted.</summary>
    private (int Chunk, int Index) Locate(Standing standing)
    {
        var (part, last) = (0, _chunks.Count - 1);
        while (part < last)
        {
            var middle = (part + last) / 2;
            if (_order.Compare(standing, _chunks[middle][^1]) <= 0)
                last = middle;
            else
                part = middle + 1;
        }
        var place = _chunks[part].BinarySearch(standing, _order);
        return (part, place < 0 ? ~place : place);
    }
}
