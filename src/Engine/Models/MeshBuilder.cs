using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Combines solids into one mesh. Their edges are bevelled and smoothly shaded, so that few triangles look soft.</summary>
public sealed partial class MeshBuilder
{
    private readonly List<Vector3> _vertices = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector2> _uvs = [];
    private readonly List<Vector2> _uvs2 = [];
    private readonly List<Color> _colors = [];
    private readonly List<int> _triangles = [];
    private float _lodError;

    /// <summary>Transformation of the solids that are added next.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    public Color Color { get; set; } = Color.White;

    /// <summary>Width of bevels in metres, 0 for sharp edges.</summary>
    public float Bevel { get; set; } = 0.03f;

    /// <summary>Low quality: leaves out bevels and a third of each round solid's sides.</summary>
    public bool Coarse { get; init; }

    /// <summary>Maximum deviation from the exact shape in metres; above 0 for simplified meshes that are seen from afar.</summary>
    public float Tolerance { get; init; }

    /// <summary>Adds nothing, for callers that only need the colliders.</summary>
    public bool Blank { get; init; }

    /// <summary>Size of one repetition of the texture, in metres.</summary>
    public float TextureSize { get; set; } = 3;

    /// <summary>Baked ambient occlusion and dirt: the colour's factor for a position and its normal.</summary>
    public Func<Vector3, Vector3, float>? Shade { get; set; }

    /// <summary>Second texture coordinates for a position and its normal; null for none.</summary>
    public Func<Vector3, Vector3, Vector2>? SecondUv { get; set; }

    public MeshBuilder At(float x, float y, float z)
    {
        Place = Matrix4x4.CreateTranslation(x, y, z);
        return this;
    }

    /// <summary>Places the next solids: rotated by pitch, yaw and roll in degrees, then moved.</summary>
    public MeshBuilder At(Vector3 position, Vector3 angles)
    {
        Place = Matrix4x4.CreateFromQuaternion(Maths.Euler(angles)) * Matrix4x4.CreateTranslation(position);
        return this;
    }

    public MeshBuilder Paint(Color color)
    {
        Color = color;
        return this;
    }

    public MeshBuilder Box(float width, float height, float length, float? bevel = null) =>
        Blank ? this : Add(Solid.Box(width, height, length), bevel);

    public MeshBuilder Add(Solid solid, float? bevel = null)
    {
        if (Blank)
            return this;
        solid = solid.Moved(Place);
        var width = Coarse || Tolerance > 0 ? 0 : bevel ?? Bevel;
        // Where even the widest face is narrower than the tolerance, as on a reed, narrow faces are kept, too.
        var thinnest = Tolerance > 0 ? MathF.Min(Tolerance, solid.Faces.Max(solid.WidthOf) * 0.3f) : 0;
        var normals = new Vector3[solid.Faces.Length];
        var corners = new int[solid.Faces.Length][];
        for (var f = 0; f < solid.Faces.Length; f++)
        {
            var face = solid.Faces[f];
            if (thinnest > 0 && solid.WidthOf(face) < thinnest)
                continue;
            normals[f] = solid.NormalOf(face);
            corners[f] = new int[face.Length];
            for (var i = 0; i < face.Length; i++)
                corners[f][i] = AddVertex(width > 0 ? Inset(solid, face, i, normals[f], width) : solid.Points[face[i]], normals[f]);
            AddFan(corners[f], normals[f]);
        }
        if (width > 0)
            AddBevels(solid, normals, corners);
        return this;
    }

    /// <summary>Revolves a profile around the z axis: points of radius and z, from back to front. Edges sharper than 35 degrees keep hard
    /// normals.</summary>
    public MeshBuilder Lathe(ReadOnlySpan<Vector2> profile, int sides, Func<int, int, float>? shade = null)
    {
        if (Blank)
            return this;
        if (Coarse)
            sides = Math.Max(4, sides * 2 / 3);
        if (Tolerance > 0)
            sides = Math.Min(sides, Math.Max(4, CountSides(profile)));
        var bends = FindBends(profile);
        for (var i = 0; i + 1 < bends.Count; i++)
        {
            var (a, b) = (profile[bends[i]], profile[bends[i + 1]]);
            if (a == b)
                continue;
            var own = Across(a, b);
            var first = i > 0 && profile[bends[i - 1]] != a ? Soften(Across(profile[bends[i - 1]], a), own) : own;
            var last = i + 2 < bends.Count && profile[bends[i + 2]] != b ? Soften(Across(b, profile[bends[i + 2]]), own) : own;
            var color = Color;
            for (var side = 0; side < sides; side++)
            {
                if (shade != null)
                    Color = Scale(color, shade(bends[i], side));
                var (from, to) = (side * MathF.Tau / sides, (side + 1) * MathF.Tau / sides);
                int[] quad = [Put(a, first, from), Put(b, last, from), Put(b, last, to), Put(a, first, to)];
                var outwards = TurnNormal(Around(own, (from + to) / 2));
                AddTriangle(quad[0], quad[1], quad[2], outwards);
                AddTriangle(quad[0], quad[2], quad[3], outwards);
            }
            Color = color;
        }
        return this;

        static Vector2 Across(Vector2 a, Vector2 b) => Vector2.Normalize(new Vector2(b.Y - a.Y, a.X - b.X));

        static Vector2 Soften(Vector2 other, Vector2 own) => Vector2.Dot(other, own) > 0.82f ? Vector2.Normalize(other + own) : own;

        static Vector3 Around(Vector2 p, float angle) => new(MathF.Cos(angle) * p.X, MathF.Sin(angle) * p.X, p.Y);

        int Put(Vector2 point, Vector2 normal, float angle) =>
            AddVertex(Vector3.Transform(Around(point, angle), Place), TurnNormal(Around(normal, angle)));
    }

    /// <summary>A closed cylinder along the z axis.</summary>
    public MeshBuilder Rod(float radius, float length, int sides = 8) =>
        Lathe([new(0, -length / 2), new(radius, -length / 2), new(radius, length / 2), new(0, length / 2)], sides);

    public int AddVertex(Vector3 position, Vector3 normal, Vector2? uv = null)
    {
        _vertices.Add(position);
        _normals.Add(normal);
        _uvs.Add(uv ?? (BoxUv(position, normal) / TextureSize));
        _uvs2.Add(SecondUv?.Invoke(position, normal) ?? new Vector2(-1));
        _colors.Add(Shade == null ? Color : Scale(Color, Shade(position, normal)));
        return _vertices.Count - 1;
    }

    /// <summary>Adds a triangle whose front faces along the normal.</summary>
    public void AddTriangle(int a, int b, int c, Vector3 normal)
    {
        var cross = Vector3.Cross(_vertices[b] - _vertices[a], _vertices[c] - _vertices[a]);
        if (cross.LengthSquared() < 1e-14f)
            return;
        _triangles.AddRange(Vector3.Dot(cross, normal) >= 0 ? [a, b, c] : [a, c, b]);
    }

    public Mesh ToMesh(string name)
    {
        var mesh = new Mesh(name);
        Fill(mesh);
        return mesh;
    }

    public void Fill(Mesh mesh)
    {
        mesh.Vertices = [.. _vertices];
        mesh.Normals = [.. _normals];
        mesh.Uvs = [.. _uvs];
        mesh.Uvs2 = [.. _uvs2];
        mesh.Colors = [.. _colors];
        mesh.Triangles = [.. _triangles];
        mesh.LodError = MathF.Max(_lodError, Tolerance);
    }

    internal static Color Scale(Color color, float by) => color with { R = color.R * by, G = color.G * by, B = color.B * by };

    /// <summary>Box mapping: projects along the normal's main axis.</summary>
    private static Vector2 BoxUv(Vector3 p, Vector3 n)
    {
        var a = Vector3.Abs(n);
        return a.Y >= a.X && a.Y >= a.Z ? new Vector2(p.X, p.Z) : a.X >= a.Z ? new Vector2(p.Z, p.Y) : new Vector2(p.X, p.Y);
    }

    private static Vector3 Inset(Solid solid, int[] face, int i, Vector3 normal, float width)
    {
        var at = solid.Points[face[i]];
        var before = solid.Points[face[(i + face.Length - 1) % face.Length]] - at;
        var after = solid.Points[face[(i + 1) % face.Length]] - at;
        var most = MathF.Min(before.Length(), after.Length()) * 0.4f;
        var (inBefore, inAfter) = (Inwards(-before), Inwards(after));
        var way = (inBefore + inAfter) / MathF.Max(0.3f, 1 + Vector3.Dot(inBefore, inAfter)) * width;
        var length = way.Length();
        return at + (length > most ? way * (most / length) : way);

        Vector3 Inwards(Vector3 edge)
        {
            var across = Vector3.Cross(normal, edge);
            return across.LengthSquared() > 1e-14f ? Vector3.Normalize(across) : Vector3.Zero;
        }
    }

    /// <summary>Indices of the profile's points without those that deviate less than the tolerance.</summary>
    private List<int> FindBends(ReadOnlySpan<Vector2> outline)
    {
        var bends = new List<int> { 0 };
        // A thin rod must keep its body.
        var least = MathF.Min(Tolerance / 2, RadiusOf(outline) * 0.3f);
        for (var i = 1; i + 1 < outline.Length; i++)
        {
            var (from, to) = (outline[bends[^1]], outline[i + 1]);
            var way = to - from;
            var off = MathF.Abs((way.X * (outline[i].Y - from.Y)) - (way.Y * (outline[i].X - from.X)));
            if (off >= least * way.Length())
                bends.Add(i);
        }
        bends.Add(outline.Length - 1);
        return bends;
    }

    /// <summary>Number of sides that keeps a circle within the tolerance.</summary>
    private int CountSides(ReadOnlySpan<Vector2> outline) =>
        (int)MathF.Ceiling(MathF.PI / MathF.Acos(1 - MathF.Min(1, Tolerance / RadiusOf(outline))));

    private static float RadiusOf(ReadOnlySpan<Vector2> outline)
    {
        var radius = 0f;
        foreach (var point in outline)
            radius = MathF.Max(radius, point.X);
        return radius;
    }

    private void AddFan(int[] corners, Vector3 normal)
    {
        for (var i = 1; i + 1 < corners.Length; i++)
            AddTriangle(corners[0], corners[i], corners[i + 1], normal);
    }

    private void AddBevels(Solid solid, Vector3[] normals, int[][] corners)
    {
        var edges = new Dictionary<(int, int), (int Face, int Corner)>();
        var around = new Dictionary<int, List<int>>();
        for (var f = 0; f < solid.Faces.Length; f++)
        {
            var face = solid.Faces[f];
            for (var i = 0; i < face.Length; i++)
            {
                var next = (i + 1) % face.Length;
                edges[(face[i], face[next])] = (f, i);
                if (!around.TryGetValue(face[i], out var meeting))
                    around[face[i]] = meeting = [];
                meeting.Add(f);
                if (!edges.TryGetValue((face[next], face[i]), out var other))
                    continue;
                var theirs = corners[other.Face];
                var outwards = normals[f] + normals[other.Face];
                var (a, b) = (corners[f][i], corners[f][next]);
                var (c, d) = (theirs[other.Corner], theirs[(other.Corner + 1) % theirs.Length]);
                AddTriangle(a, b, c, outwards);
                AddTriangle(a, c, d, outwards);
            }
        }
        foreach (var (point, meeting) in around)
            AddCorner(solid, normals, corners, point, meeting);
    }

    /// <summary>Closes the hole that the bevels leave at a corner of three or more faces.</summary>
    private void AddCorner(Solid solid, Vector3[] normals, int[][] corners, int point, List<int> meeting)
    {
        if (meeting.Count < 3)
            return;
        var outwards = Vector3.Zero;
        foreach (var face in meeting)
            outwards += normals[face];
        outwards = Vector3.Normalize(outwards);
        var first = Vector3.Normalize(Maths.ProjectOnPlane(normals[meeting[0]], outwards));
        var second = Vector3.Cross(outwards, first);
        int[] hole = [.. meeting
            .OrderBy(f => MathF.Atan2(Vector3.Dot(normals[f], second), Vector3.Dot(normals[f], first)))
            .Select(f => corners[f][Array.IndexOf(solid.Faces[f], point)])];
        AddFan(hole, outwards);
    }

    private Vector3 TurnNormal(Vector3 normal)
    {
        var turned = Vector3.TransformNormal(normal, Place);
        return turned.LengthSquared() > 1e-12f ? Vector3.Normalize(turned) : Vector3.UnitY;
    }
}
