/*
 * Samples a cubic Hermite curve through given points, and builds a ribbon mesh along a line of
 * points. GenerateSplinePoints derives two tangents per segment, from which Place computes
 * positions and Slope the rate that uniform spacing needs. GenerateGeometry works separately and
 * overwrites the mesh passed in.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>Splines through points.</summary>
public static class SplineUtils
{
    private const float SmallestStep = 0.01f;

    /// <summary>Points on a spline through all the given ones. <paramref name="step"/> is a distance for uniform spacing, otherwise a step
    /// of the curve's parameter.</summary>
    public static Vector3[] GenerateSplinePoints(IReadOnlyList<Vector3> points, float step, bool uniform)
    {
        if (points.Count < 2)
            return [];
        if (points.Count == 2)
            return [.. points];
        step = step <= 0 ? SmallestStep : step;
        var found = new List<Vector3>();
        // The remainder of a segment carries over to the next.
        var t = 1f;
        for (var i = 0; i + 1 < points.Count; i++)
        {
            var (from, to) = (points[i], points[i + 1]);
            // An inner tangent is half the way between the point's two neighbours, so adjoining
            // segments share it and the curve has no kink there; the outermost points use their
            // own segment.
            var begin = i == 0 ? to - from : (to - points[i - 1]) / 2;
            var end = i + 2 == points.Count ? to - from : (points[i + 2] - from) / 2;
            // Dividing by the slope's length turns a distance into an approximate parameter step.
            // With a fixed step of 0.3, t runs 0, 0.3, 0.6, 0.9 and leaves at 1.2, so the next
            // segment begins at 0.2.
            for (t -= 1; t < 1; t += uniform ? step / Slope(from, begin, to, end, t).Length() : step)
                found.Add(Place(from, begin, to, end, t));
        }
        // Segments end before t reaches 1, so the final point must be added separately; its gap
        // may be shorter.
        found.Add(points[^1]);
        return [.. found];
    }

    /// <summary>Rebuilds a mesh as a ribbon along the points.</summary>
    [Unused]
    public static void GenerateGeometry(IReadOnlyList<Vector3> points, Mesh mesh, Vector3 normalDirection, float width)
    {
        var count = points.Count;
        var (vertices, normals, uvs, triangles) = (new Vector3[2 * count], new Vector3[2 * count], new Vector2[2 * count], new List<int>());
        for (var i = 0; i < count; i++)
        {
            // The last point has no successor and reuses the direction leading to it.
            var ahead = count < 2 ? Vector3.UnitZ : i + 1 < count ? points[i + 1] - points[i] : points[i] - points[i - 1];
            var side = Vector3.Normalize(Vector3.Cross(ahead, normalDirection));
            (vertices[2 * i], vertices[(2 * i) + 1]) = (points[i] + (side * width / 2), points[i] - (side * width / 2));
            normals[2 * i] = normals[(2 * i) + 1] = Vector3.Normalize(Vector3.Cross(side, ahead));
            (uvs[2 * i], uvs[(2 * i) + 1]) = (new((float)i / count, 0), new((float)i / count, 1));
            if (i + 1 < count)
                triangles.AddRange([2 * i, (2 * i) + 1, (2 * i) + 3, 2 * i, (2 * i) + 3, (2 * i) + 2]);
        }
        (mesh.Vertices, mesh.Normals, mesh.Uvs, mesh.Triangles) = (vertices, normals, uvs, [.. triangles]);
    }

    private static Vector3 Place(Vector3 from, Vector3 begin, Vector3 to, Vector3 end, float t)
    {
        var (t2, t3) = (t * t, t * t * t);
        return (((2 * t3) - (3 * t2) + 1) * from) + ((t3 - (2 * t2) + t) * begin) + (((-2 * t3) + (3 * t2)) * to) + ((t3 - t2) * end);
    }

    /// <summary>
    /// The derivative of Place by t, so a change to either formula must be matched in the other.
    /// </summary>
    private static Vector3 Slope(Vector3 from, Vector3 begin, Vector3 to, Vector3 end, float t)
    {
        var t2 = t * t;
        return (((6 * t2) - (6 * t)) * from) + (((3 * t2) - (4 * t) + 1) * begin) + (((-6 * t2) + (6 * t)) * to)
            + (((3 * t2) - (2 * t)) * end);
    }
}
