namespace Duskroll.Battle.Maps;

/// Something that lies flat on the ground: an area, or a way with a width. Ways run in curves through their points.
public sealed class MapPaint
{
    public Surface Type;
    public List<Vector2> Points = [];

    /// The width of a way; 0 for an area.
    public float Width;

    /// The colour, if not the kind's own.
    public Color? Colour;

    /// Corners stay corners.
    public bool Straight;

    public enum Surface
    {
        /// Trodden earth with two ruts.
        Road,
        Path,
        /// Stones side by side.
        Paving,
        /// Furrows along its first edge.
        Field,
        Meadow,
        Sand,
        Mud,
        /// Stops tanks, no shells. Where a road, a path or paving that is written after it crosses, there is a ford.
        Water,
        /// Two rails on sleepers.
        Rails,
        Concrete,
    }

    /// The points that the way runs through, not more than a metre and a half apart.
    public List<Vector2> Course()
    {
        var course = new List<Vector2>();
        for (var i = 0; i + 1 < Points.Count; i++)
        {
            var (a, b) = (Points[i], Points[i + 1]);
            var steps = Math.Max(1, (int)(Vector2.Distance(a, b) / 1.5f));
            var before = Straight ? a - (b - a) : i > 0 ? Points[i - 1] : a;
            var after = Straight ? b + (b - a) : i + 2 < Points.Count ? Points[i + 2] : b;
            for (var step = 0; step < steps; step++)
                course.Add(Curve(before, a, b, after, step / (float)steps));
        }
        course.Add(Points[^1]);
        return course;
    }

    private static Vector2 Curve(Vector2 before, Vector2 a, Vector2 b, Vector2 after, float t) =>
        0.5f * ((2 * a) + ((b - before) * t) + (((2 * before) - (5 * a) + (4 * b) - after) * t * t) + (((3 * a) - before - (3 * b) + after) * t * t * t));
}
