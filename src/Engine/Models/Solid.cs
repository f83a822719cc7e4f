/*
 * Holds polyhedra as points plus faces that index them, and builds them from flat outlines. Loft
 * and Extrude both place two rings of points, join them with one four-cornered face per edge,
 * close them with two end faces and let TurnOutwards correct the winding. Rectangle, CutRectangle,
 * RoundRectangle, Ring and Cut supply outlines for them. NormalOf and WidthOf measure single
 * faces, and Moved gives a transformed copy.
 */
namespace Duskroll.Engine.Models;

/// <summary>A polyhedron. Each face lists its corners clockwise, seen from outside.</summary>
public sealed class Solid(Vector3[] points, int[][] faces)
{
    /// <summary>
    /// The array is kept as passed, not copied, so a caller that changes it afterwards changes the
    /// solid.
    /// </summary>
    public Vector3[] Points { get; } = points;

    /// <summary>
    /// Shared between a solid and its moved copies; reversing a face in one reverses it in the
    /// others.
    /// </summary>
    public int[][] Faces { get; } = faces;

    /// <summary>A box centred on the origin.</summary>
    public static Solid Box(float width, float height, float length) =>
        Loft(Rectangle(width, length), -height / 2, Rectangle(width, length), height / 2);

    /// <summary>Connects two outlines (x and z) with the same number of corners, at two heights.</summary>
    public static Solid Loft(ReadOnlySpan<Vector2> foot, float bottom, ReadOnlySpan<Vector2> roof, float top)
    {
        // The lower ring takes indices 0 to count - 1 and the upper one follows. With 4 corners,
        // side 0 is [0, 1, 5, 4] and side 3 wraps round to [3, 0, 4, 7]. A shorter roof outline
        // fails with an index error.
        var count = foot.Length;
        var points = new Vector3[2 * count];
        var faces = new int[count + 2][];
        var (below, above) = (new int[count], new int[count]);
        for (var i = 0; i < count; i++)
        {
            points[i] = new Vector3(foot[i].X, bottom, foot[i].Y);
            points[count + i] = new Vector3(roof[i].X, top, roof[i].Y);
            var next = (i + 1) % count;
            faces[i] = [i, next, count + next, count + i];
            (below[i], above[i]) = (i, count + i);
        }
        faces[count] = below;
        faces[count + 1] = above;
        // Both end faces list their corners in the same direction, so one of them faces inwards
        // until this call.
        return new Solid(points, faces).TurnOutwards();
    }

    /// <summary>Extrudes a profile (z and y) along x, with a width for each of its points.</summary>
    public static Solid Extrude(ReadOnlySpan<Vector2> profile, Func<Vector2, float> halfWidth)
    {
        // X of the profile becomes z. Each side stays flat even when the width changes along the
        // profile, since two of its edges run parallel to x; the end faces can bend then.
        var count = profile.Length;
        var points = new Vector3[2 * count];
        var faces = new int[count + 2][];
        var (left, right) = (new int[count], new int[count]);
        for (var i = 0; i < count; i++)
        {
            var half = halfWidth(profile[i]);
            points[i] = new Vector3(-half, profile[i].Y, profile[i].X);
            points[count + i] = new Vector3(half, profile[i].Y, profile[i].X);
            var next = (i + 1) % count;
            faces[i] = [i, next, count + next, count + i];
            (left[i], right[i]) = (i, count + i);
        }
        faces[count] = left;
        faces[count + 1] = right;
        return new Solid(points, faces).TurnOutwards();
    }

    public static Solid Extrude(ReadOnlySpan<Vector2> profile, float width) => Extrude(profile, _ => width / 2);

    /// <summary>
    /// The corners run around the edge without crossing, as Loft and Extrude join neighbours in the
    /// list.
    /// </summary>
    public static Vector2[] Rectangle(float width, float length) =>
        [new(-width / 2, -length / 2), new(-width / 2, length / 2), new(width / 2, length / 2), new(width / 2, -length / 2)];

    /// <summary>A rectangle with cut corners.</summary>
    public static Vector2[] CutRectangle(float width, float length, float cut)
    {
        // The cut should be below half of the shorter side, or neighbouring corners meet or cross.
        // Width 2, length 4 and cut 0.5 start with (-1, -1.5), (-1, 1.5), (-0.5, 2).
        var (w, l) = (width / 2, length / 2);
        return
        [
            new(-w, -l + cut), new(-w, l - cut), new(-w + cut, l), new(w - cut, l),
            new(w, l - cut), new(w, -l + cut), new(w - cut, -l), new(-w + cut, -l),
        ];
    }

    /// <summary>A rectangle with round corners, of 12 points.</summary>
    public static Vector2[] RoundRectangle(float width, float length)
    {
        // Square roots push the points of a unit circle towards the corners of its square: the one
        // at 45 degrees moves from 0.71 to 0.84 on both axes.
        return [.. Ring(12, 2, 2).Select(p => new Vector2(Flatten(p.X) * width / 2, Flatten(p.Y) * length / 2))];

        static float Flatten(float x) => MathF.Sign(x) * MathF.Sqrt(MathF.Abs(x));
    }

    public static Vector2[] Ring(int sides, float width, float length)
    {
        // The half step puts flat sides, not corners, across the axes when the number of sides is
        // a multiple of four. The corners lie on the ellipse, so a square ring of width 2 has
        // corners at 0.71 and is only 1.41 wide.
        var ring = new Vector2[sides];
        for (var i = 0; i < sides; i++)
        {
            var angle = (i + 0.5f) / sides * MathF.Tau;
            ring[i] = new Vector2(MathF.Sin(angle) * width / 2, MathF.Cos(angle) * length / 2);
        }
        return ring;
    }

    /// <summary>Clips a convex profile at a height and keeps the part above or below.</summary>
    public static Vector2[] Cut(ReadOnlySpan<Vector2> profile, float height, bool keepAbove)
    {
        var kept = new List<Vector2>();
        for (var i = 0; i < profile.Length; i++)
        {
            var (a, b) = (profile[i], profile[(i + 1) % profile.Length]);
            if (IsKept(a))
                kept.Add(a);
            // Adds the point where an edge crosses the height, except next to a corner that lies
            // on it, which would be doubled. The ends lie on different sides, so the divisor isn't
            // zero. An edge from y = 0 to y = 2 cut at 1 is split at 0.5.
            if (IsKept(a) != IsKept(b) && MathF.Abs(a.Y - height) > 1e-4f && MathF.Abs(b.Y - height) > 1e-4f)
                kept.Add(Vector2.Lerp(a, b, (height - a.Y) / (b.Y - a.Y)));
        }
        return [.. kept];

        bool IsKept(Vector2 p) => keepAbove ? p.Y >= height : p.Y <= height;
    }

    /// <summary>
    /// The winding is taken over unchanged, so a matrix that mirrors would leave the faces pointing
    /// inwards.
    /// </summary>
    public Solid Moved(Matrix4x4 by)
    {
        var moved = new Vector3[Points.Length];
        for (var i = 0; i < moved.Length; i++)
            moved[i] = Vector3.Transform(Points[i], by);
        return new Solid(moved, Faces);
    }

    /// <summary>The face's normal; the average when its corners aren't exactly in a plane.</summary>
    public Vector3 NormalOf(int[] face)
    {
        // Sums the cross products of a fan of triangles from the first corner, so larger triangles
        // weigh more.
        var sum = Vector3.Zero;
        for (var i = 1; i + 1 < face.Length; i++)
            sum += Vector3.Cross(Points[face[i]] - Points[face[0]], Points[face[i + 1]] - Points[face[0]]);
        // A face without area gives zero, which TurnOutwards then leaves as it is.
        return sum.LengthSquared() > 1e-16f ? Vector3.Normalize(sum) : Vector3.Zero;
    }

    /// <summary>Width of a face: its area divided by its longest side.</summary>
    public float WidthOf(int[] face)
    {
        // The cross products add up to twice the area. A 2 by 0.5 rectangle gives 2 / 2 / 2 = 0.5;
        // a triangle gives half its height over the longest side.
        var (sum, longest) = (Vector3.Zero, 0f);
        for (var i = 0; i < face.Length; i++)
        {
            var (a, b) = (Points[face[i]], Points[face[(i + 1) % face.Length]]);
            sum += Vector3.Cross(a - Points[face[0]], b - Points[face[0]]);
            longest = MathF.Max(longest, Vector3.Distance(a, b));
        }
        return longest > 0 ? sum.Length() / 2 / longest : 0;
    }

    /// <summary>Reverses faces that face inwards; for convex solids.</summary>
    private Solid TurnOutwards()
    {
        // The mean of the points lies inside a convex solid, so a normal that points towards it
        // marks a face to reverse. The index arrays are changed in place.
        var middle = Vector3.Zero;
        foreach (var point in Points)
            middle += point / Points.Length;
        foreach (var face in Faces)
        {
            if (Vector3.Dot(NormalOf(face), Points[face[0]] - middle) < 0)
                Array.Reverse(face);
        }
        return this;
    }
}
