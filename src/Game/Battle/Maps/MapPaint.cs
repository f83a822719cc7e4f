namespace Duskroll.Battle.Maps;

/// <summary>Something that lies flat on the ground: an area, or a way with a width. Ways run in curves through their points.</summary>
public sealed class MapPaint
{
    public Surface Type;
    public List<Vector2> Points = [];

    /// <summary>The width of a way; 0 for an area.</summary>
    public float Width;

    /// <summary>The colour, if not the kind's own.</summary>
    public Color? Colour;

    /// <summary>Corners stay corners.</summary>
    public bool Straight;

    public enum Surface
    {
        /// <summary>Trodden earth with two ruts.</summary>
        Road,
        Path,
        /// <summary>Stones side by side.</summary>
        Paving,
        /// <summary>Furrows along its first edge.</summary>
        Field,
        Meadow,
        Sand,
        Mud,
        /// <summary>Stops tanks, no shells. Where a road, a path or paving that is written after it crosses, there is a ford.</summary>
        Water,
        /// <summary>Two rails on sleepers.</summary>
        Rails,
        Concrete,
    }

    /// <summary>Whether it has no clear edge.</summary>
    public bool IsSoft => Width == 0 && Type is Surface.Meadow or Surface.Sand or Surface.Mud;

    /// <summary>The points that a way runs through, not more than a metre and a half apart, or those around an area.</summary>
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

        // The ends of a way go on as they are; around an area there is no end.
        Vector2 At(int i) => IsSoft ? Points[(i + count) % count] : Points[Math.Clamp(i, 0, count - 1)];
    }

    private static Vector2 Curve(Vector2 before, Vector2 a, Vector2 b, Vector2 after, float t) =>
        0.5f * ((2 * a) + ((b - before) * t) + (((2 * before) - (5 * a) + (4 * b) - after) * t * t)
            + (((3 * a) - before - (3 * b) + after) * t * t * t));
}
