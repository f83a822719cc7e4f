namespace Duskroll.LocalServer.Accounts;

/// <summary>Who stands in a list, the best first; at equal scores by their ids. It is kept in parts, so that a place among a hundred
/// thousand is found without going through all who stand before.</summary>
internal sealed class Ranking
{
    private const int LargestPart = 1000;

    private static readonly Comparer<Standing> _order = Comparer<Standing>.Create(static (one, other) =>
        one.Score != other.Score ? other.Score.CompareTo(one.Score) : one.PublicId.CompareTo(other.PublicId));

    private readonly List<List<Standing>> _parts = [];

    public bool IsEmpty => _parts.Count == 0;

    public void Add(Standing standing)
    {
        if (IsEmpty)
            _parts.Add([]);
        var (within, before) = Locate(standing);
        var full = _parts[within];
        full.Insert(before, standing);
        if (full.Count <= LargestPart)
            return;
        _parts.Insert(within + 1, full.GetRange(LargestPart / 2, full.Count - (LargestPart / 2)));
        full.RemoveRange(LargestPart / 2, full.Count - (LargestPart / 2));
    }

    /// <summary>He has to stand there.</summary>
    public void Remove(Standing standing)
    {
        var (part, place) = Locate(standing);
        _parts[part].RemoveAt(place);
        if (_parts[part].Count == 0)
            _parts.RemoveAt(part);
    }

    public int CountBefore(Standing standing)
    {
        var (part, place) = Locate(standing);
        return _parts.Take(part).Sum(static before => before.Count) + place;
    }

    public List<Standing> Page(int first, int count)
    {
        var page = new List<Standing>();
        foreach (var part in _parts)
        {
            if (page.Count == count)
                break;
            if (first < part.Count)
                page.AddRange(part.Skip(first).Take(count - page.Count));
            first = Math.Max(0, first - part.Count);
        }
        return page;
    }

    /// <summary>The part in which somebody stands, or would, and his place in it.</summary>
    private (int Part, int Place) Locate(Standing standing)
    {
        var (part, last) = (0, _parts.Count - 1);
        while (part < last)
        {
            var middle = (part + last) / 2;
            if (_order.Compare(standing, _parts[middle][^1]) <= 0)
                last = middle;
            else
                part = middle + 1;
        }
        var place = _parts[part].BinarySearch(standing, _order);
        return (part, place < 0 ? ~place : place);
    }
}
