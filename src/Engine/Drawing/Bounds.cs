/*
 * Stores a box as its centre and half its size, and derives corners, unions and transformed boxes
 * from these. Of and Around work on corners and return through FromMinMax. Extents must not be
 * negative, or Min and Max would change places.
 */
namespace Duskroll.Engine.Drawing;

/// <summary>An axis-aligned bounding box.</summary>
public readonly record struct Bounds(Vector3 Center, Vector3 Extents)
{
    public Vector3 Min => Center - Extents;

    public Vector3 Max => Center + Extents;

    public Vector3 Size => Extents * 2;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) / 2, (max - min) / 2);

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        // No points give a box of size 0 at the origin.
        if (points.IsEmpty)
            return default;
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return FromMinMax(min, max);
    }

    public bool Overlaps(Bounds other)
    {
        // The gap on each axis; one positive gap separates the boxes. Touching counts as overlap:
        // centres 3 apart with extents 1 and 2 give 0.
        var apart = Vector3.Abs(Center - other.Center) - Extents - other.Extents;
        return apart is { X: <= 0, Y: <= 0, Z: <= 0 };
    }

    public Bounds Around(Bounds other) => FromMinMax(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The axis-aligned box around this one after a transformation.</summary>
    public Bounds Transformed(in Matrix4x4 m)
    {
        var e = Extents;
        // Absolute values add up the reach of the farthest corner, where opposite signs would
        // cancel. Extents 1, 1, 1 turned 45 degrees about z become about 1.41, 1.41, 1.
        return new Bounds(Vector3.Transform(Center, m), new Vector3(
            (MathF.Abs(m.M11) * e.X) + (MathF.Abs(m.M21) * e.Y) + (MathF.Abs(m.M31) * e.Z),
            (MathF.Abs(m.M12) * e.X) + (MathF.Abs(m.M22) * e.Y) + (MathF.Abs(m.M32) * e.Z),
            (MathF.Abs(m.M13) * e.X) + (MathF.Abs(m.M23) * e.Y) + (MathF.Abs(m.M33) * e.Z)));
    }
}
