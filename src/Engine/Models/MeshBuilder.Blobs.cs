namespace Duskroll.Engine.Models;

public sealed partial class MeshBuilder
{
    /// <summary>Factor by which the ball of 20 triangles must be enlarged to match that of 80.</summary>
    private const float Shrinkage = 1.08f;

    /// <summary>Height in metres below which a dome has fewer rows of faces.</summary>
    private const float SmallDome = 0.28f;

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

    /// <summary>Connects a foot and a smaller roof (x and z, with the same number of corners) by a wall that is upright below, curves
    /// inwards and is smoothly shaded.</summary>
    public MeshBuilder Dome(ReadOnlySpan<Vector2> foot, ReadOnlySpan<Vector2> roof, float height)
    {
        if (Blank)
            return this;
        var (steps, count) = ((height < SmallDome ? 2 : 3) - (Coarse || Tolerance > 0 ? 1 : 0), foot.Length);
        var rows = new int[steps + 1][];
        // Mirrored outlines run the other way round.
        var turn = MathF.Sign(((foot[1].X - foot[0].X) * (foot[2].Y - foot[1].Y)) - ((foot[1].Y - foot[0].Y) * (foot[2].X - foot[1].X)));
        for (var row = 0; row <= steps; row++)
        {
            var (rise, spread) = MathF.SinCos(row * MathF.PI / 2 / steps);
            var line = new Vector3[count];
            for (var i = 0; i < count; i++)
            {
                var at = Vector2.Lerp(roof[i], foot[i], spread);
                line[i] = new(at.X, rise * height, at.Y);
            }
            rows[row] = new int[count];
            for (var i = 0; i < count; i++)
            {
                var inwards = roof[i] - foot[i];
                var up = new Vector3(inwards.X * rise, height * spread, inwards.Y * rise);
                var normal = turn * Vector3.Cross(up, line[(i + 1) % count] - line[(i + count - 1) % count]);
                rows[row][i] = AddVertex(Vector3.Transform(line[i], Place), TurnNormal(normal));
            }
        }
        for (var row = 0; row < steps; row++)
        {
            for (var i = 0; i < count; i++)
            {
                var next = (i + 1) % count;
                var (a, b, c, d) = (rows[row][i], rows[row][next], rows[row + 1][next], rows[row + 1][i]);
                var outwards = _normals[a] + _normals[c];
                AddTriangle(a, b, c, outwards);
                AddTriangle(a, c, d, outwards);
            }
        }
        AddFan(rows[steps], TurnNormal(Vector3.UnitY));
        var (below, place) = (TurnNormal(-Vector3.UnitY), Place);
        AddFan([.. foot.ToArray().Select(p => AddVertex(Vector3.Transform(new(p.X, 0, p.Y), place), below))], below);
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
