namespace Duskroll.LocalServer.Accounts;

/// <summary>Who stands in a list, the best first; at equal scores by their ids. It is kept in parts, so that a place among a hundred thousand
/// is found without going through all who stand before.</summary>
internal sealed class Ranking
{
    private const int LargestPart = 1000;

    private static readonly Comparer<Standing> _order = Comparer<Standing>.Create(static (one, other) =>
        one.Score != other.Score ? other.Score.CompareTo(one.Score) : one.PublicId.CompareTo(other.PublicId));

    private readonly List<List<Standing>> _parts;
    private readonly Dictionary<UniqueId, long> _scores;

    public Ranking(IEnumerable<Standing> standings)
    {
        _parts = [.. standings.Order(_order).Chunk(LargestPart / 2).Select(static part => part.ToList())];
        _scores = _parts.SelectMany(static part => part).ToDictionary(static standing => standing.PublicId, static standing => standing.Score);
    }

    public int Count => _scores.Count;

    /// <summary>Somebody's score is another one now; without one he goes.</summary>
    public void Put(UniqueId publicId, long? score)
    {
        if (_scores.Remove(publicId, out var former))
        {
            var (part, place) = Locate(new(publicId, former));
            _parts[part].RemoveAt(place);
            if (_parts[part].Count == 0)
                _parts.RemoveAt(part);
        }
        if (score is not { } reached)
            return;
        _scores[publicId] = reached;
        var standing = new Standing(publicId, reached);
        if (_parts.Count == 0)
        {
            _parts.Add([standing]);
            return;
        }
        var (within, before) = Locate(standing);
        var full = _parts[within];
        full.Insert(before, standing);
        if (full.Count <= LargestPart)
            return;
        _parts.Insert(within + 1, full.GetRange(LargestPart / 2, full.Count - (LargestPart / 2)));
        full.RemoveRange(LargestPart / 2, full.Count - (LargestPart / 2));
    }

    /// <summary>How many stand before him, and his score; nothing when he isn't there.</summary>
    public (int Before, long Score)? Find(UniqueId publicId)
    {
        if (!_scores.TryGetValue(publicId, out var score))
            return null;
        var (part, place) = Locate(new(publicId, score));
        return (_parts.Take(part).Sum(static before => before.Count) + place, score);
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
        var part = _parts.FindIndex(part => _order.Compare(standing, part[^1]) <= 0);
        part = part < 0 ? _parts.Count - 1 : part;
        var place = _parts[part].BinarySearch(standing, _order);
        return (part, place < 0 ? ~place : place);
    }
}
