namespace Duskroll.Engine.Interface.Painting;

/// <summary>Outline of a convex shape in pixels, clockwise, with the direction in which each corner moves when the shape grows by one
/// pixel.</summary>
internal ref struct Outline(Span<Vector2> points, Span<Vector2> ways)
{
    public const int Capacity = 4 * (MaxSteps + 1);
    private const int MaxSteps = 12;

    private readonly Span<Vector2> _points = points;
    private readonly Span<Vector2> _ways = ways;

    public int Count { get; private set; }

    public readonly Vector2 At(int index, float growth) => _points[index] + (_ways[index] * growth);

    /// <summary>Sets a rectangle with cut upper right and lower left corners.</summary>
    public void SetCut(Rect rect, float upper, float lower)
    {
        Count = 0;
        Add(new(rect.X, rect.Top));
        Add(new(rect.Right - upper, rect.Top));
        if (upper > 0)
            Add(new(rect.Right, rect.Top - upper));
        Add(new(rect.Right, rect.Y));
        Add(new(rect.X + lower, rect.Y));
        if (lower > 0)
            Add(new(rect.X, rect.Y + lower));
        FindWays();
    }

    /// <summary>Sets a rectangle with rounded corners; a circle if the radius is half its size.</summary>
    public void SetRound(Rect rect, float radius) => SetRound(rect, radius, Math.Clamp((int)(MathF.Sqrt(radius) * 1.5f), 2, MaxSteps));

    public void SetRound(Rect rect, float radius, int steps)
    {
        Count = 0;
        for (var corner = 0; corner < 4; corner++)
        {
            var centre = new Vector2(
                corner is 0 or 3 ? rect.X + radius : rect.Right - radius,
                corner is 0 or 1 ? rect.Top - radius : rect.Y + radius);
            for (var step = 0; step <= steps; step++)
            {
                var angle = MathF.PI * (1 - ((corner + ((float)step / steps)) / 2));
                var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
                _ways[Count] = way;
                Add(centre + (way * radius));
            }
        }
    }

    private void Add(Vector2 point) => _points[Count++] = point;

    private readonly void FindWays()
    {
        for (var i = 0; i < Count; i++)
        {
            var before = Normal(_points[(i + Count - 1) % Count], _points[i]);
            var after = Normal(_points[i], _points[(i + 1) % Count]);
            _ways[i] = (before + after) / (1 + Vector2.Dot(before, after));
        }
    }

    /// <summary>Outward normal of an edge.</summary>
    private static Vector2 Normal(Vector2 from, Vector2 to)
    {
        var along = Vector2.Normalize(to - from);
        return new(-along.Y, along.X);
    }
}
