namespace Duskroll.Engine.Models;

public sealed partial class MeshBuilder
{
    /// <summary>Factor by which the ball of 20 triangles must be enlarged to match that of 80.</summary>
    private const float Shrinkage = 1.08f;

    /// <summary>A lump with flat faces: a ball of 80 triangles (20 when coarse) with randomly displaced vertices.</summary>
    public MeshBuilder Blob(Vector3 size, float roughness, RandomSource random, bool coarse = false)
    {
        var (points, faces) = Blank ? ([], []) : Ball(coarse || Coarse || Tolerance > 0 ? 0 : 1);
        // A simplified mesh must not look smaller than the full one that it replaces.
        if (Tolerance > 0 && !coarse && !Coarse)
        {
            _lodError = MathF.Max(_lodError, size.X * (Shrinkage - 1));
            size *= Shrinkage;
        }
        for (var i = 0; i < points.Count; i++)
            points[i] = Vector3.Transform(points[i] * (1 + random.Range(-roughness, roughness)) * size / 2, Place);
        // Always draws as many random numbers as for the full ball, so that what follows is the same at every quality.
        for (var i = points.Count; i < (coarse ? 12 : 42); i++)
            random.Next();
        var middle = Vector3.Transform(Vector3.Zero, Place);
        foreach (var (a, b, c) in faces)
        {
            var normal = Vector3.Normalize(Vector3.Cross(points[b] - points[a], points[c] - points[a]));
            if (Vector3.Dot(normal, points[a] - middle) < 0)
                normal = -normal;
            // Normals lean towards those of a ball, to soften the edges.
            AddTriangle(Corner(a), Corner(b), Corner(c), normal);

            int Corner(int i) => AddVertex(points[i], Vector3.Normalize(normal + (Vector3.Normalize(points[i] - middle) * 0.6f)));
        }
        return this;
    }

    /// <summary>A ball of radius 1: an icosahedron, subdivided <paramref name="rounds"/> times.</summary>
    private static (List<Vector3> Points, List<(int, int, int)> Faces) Ball(int rounds)
    {
        var t = (1 + MathF.Sqrt(5)) / 2;
        List<Vector3> points =
        [
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        ];
        List<(int, int, int)> faces =
        [
            (0, 11, 5), (0, 5, 1), (0, 1, 7), (0, 7, 10), (0, 10, 11), (1, 5, 9), (5, 11, 4), (11, 10, 2), (10, 7, 6), (7, 1, 8),
            (3, 9, 4), (3, 4, 2), (3, 2, 6), (3, 6, 8), (3, 8, 9), (4, 9, 5), (2, 4, 11), (6, 2, 10), (8, 6, 7), (9, 8, 1),
        ];
        for (; rounds > 0; rounds--)
        {
            var middles = new Dictionary<(int, int), int>();
            faces = [.. faces.SelectMany(f =>
            {
                var (ab, bc, ca) = (Middle(f.Item1, f.Item2), Middle(f.Item2, f.Item3), Middle(f.Item3, f.Item1));
                return ((int, int, int)[])[(f.Item1, ab, ca), (f.Item2, bc, ab), (f.Item3, ca, bc), (ab, bc, ca)];
            })];

            int Middle(int a, int b)
            {
                var key = (Math.Min(a, b), Math.Max(a, b));
                if (!middles.TryGetValue(key, out var middle))
                {
                    points.Add((points[a] + points[b]) / 2);
                    middles[key] = middle = points.Count - 1;
                }
                return middle;
            }
        }
        return ([.. points.Select(Vector3.Normalize)], faces);
    }
}
