namespace Duskroll.Battle.Maps;

/// <summary>A painted area, or a way with a width. Ways are smoothed into curves through their points.</summary>
public sealed class MapPaint
{
    public Surface Type;
    public List<Vector2> Points = [];

    /// <summary>Width of a way in metres; 0 for an area.</summary>
    public float Width;

    /// <summary>Colour, or null for the surface's default.</summary>
    public Color? Colour;

    /// <summary>True to keep sharp corners.</summary>
    public bool Straight;

    public enum Surface
    {
        /// <summary>Dirt with two ruts.</summary>
        Road,
        Path,
        /// <summary>Paving stones.</summary>
        Paving,
        /// <summary>Furrows parallel to the area's first edge.</summary>
        Field,
        Meadow,
        Sand,
        Mud,
        /// <summary>Blocks tanks, but no shots. A road, path or paving painted after it and across it makes a ford.</summary>
        Water,
        /// <summary>Railway tracks.</summary>
        Rails,
        Concrete,
    }

    /// <summary>True for areas with a blurred edge.</summary>
    public bool IsSoft => Width == 0 && Type is Surface.Meadow or Surface.Sand or Surface.Mud;

    /// <summary>The smoothed points of a way, at most 1.5 metres apart, or the outline of an area.</summary>
    public List<Vector2> Course()
    {
        if (Width == 0 && (!IsSoft || Straight))
            return Points;
        var course = new List<Vector2>();
        var count = Points.Count;
        for (var i = 0; i < (IsSoft ? count : count - 1); i++)
        {
            var (a, b) = (At(i), At(i + 1));
            var steps = Math.Max(1, (int)(Vector2.Distance(a, b) / 1.5f));
            var (before, after) = Straight ? (a - (b - a), b + (b - a)) : (At(i - 1), At(i + 2));
            for (var step = 0; step < steps; step++)
                course.Add(Curve(before, a, b, after, step / (float)steps));
        }
        if (!IsSoft)
            course.Add(Points[^1]);
        return course;

        // The ends of a way continue straight; an area's outline is closed.
        Vector2 At(int i) => IsSoft ? Points[(i + count) % count] : Points[Math.Clamp(i, 0, count - 1)];
    }

    private static Vector2 Curve(Vector2 before, Vector2 a, Vector2 b, Vector2 after, float t) =>
        0.5f * ((2 * a) + ((b - before) * t) + (((2 * before) - (5 * a) + (4 * b) - after) * t * t)
            + (((3 * a) - before - (3 * b) + after) * t * t * t));
}
