namespace Duskroll.Core.Helpers;

/// <summary>Spline interpolation.</summary>
public static class Interpolate
{
    /// <summary>Returns points on a spline through the positions of all nodes.</summary>
    [Unused]
    public static IEnumerable<Vector3> NewCatmullRom(IReadOnlyList<SceneObject> nodes, int slices, bool loop) =>
        NewCatmullRom([.. nodes.Select(node => node.Position)], slices, loop);

    /// <summary>Returns points on a Catmull-Rom spline through all points, with <paramref name="slices"/> additional ones between each two.
    /// A loop never ends.</summary>
    public static IEnumerable<Vector3> NewCatmullRom(IReadOnlyList<Vector3> points, int slices, bool loop)
    {
        if (points.Count < 2)
            yield break;
        yield return points[0];
        for (var i = 0; loop || i < points.Count - 1; i = (i + 1) % points.Count)
        {
            var (before, from, to, after) = (At(i - 1), points[i], At(i + 1), At(i + 2));
            for (var step = 1; step <= slices + 1; step++)
                yield return Vector3At(before, from, to, after, (float)step / (slices + 1));
        }

        Vector3 At(int index) => points[loop ? (index + points.Count) % points.Count : Math.Clamp(index, 0, points.Count - 1)];
    }

    private static Vector3 Vector3At(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t)
    {
        var (t2, t3) = (t * t, t * t * t);
        return (before * ((-0.5f * t3) + t2 - (0.5f * t))) + (from * ((1.5f * t3) - (2.5f * t2) + 1))
            + (to * ((-1.5f * t3) + (2 * t2) + (0.5f * t))) + (after * ((0.5f * t3) - (0.5f * t2)));
    }
}
