using Duskroll.Engine.Drawing;

namespace Duskroll.Tests.Garage;

/// <summary>A connected piece of a mesh, such as a plate, a barrel or a box. All pieces are treated as convex.</summary>
internal sealed class MeshPiece
{
    private readonly HashSet<Vector3> _points = [];
    private readonly HashSet<Vector3> _sides = [];
    private Vector3 _min = new(float.MaxValue);
    private Vector3 _max = new(float.MinValue);

    /// <summary>The vertices that lie furthest ahead.</summary>
    public IEnumerable<Vector3> Front => _points.Where(point => point.Z > _max.Z - 0.001f);

    private float Size => Vector3.Distance(_min, _max);

    public override string ToString() => $"{_max - _min:0.00} at {(_min + _max) / 2:0.00}";

    public bool Holds(Vector3 place) => _sides.All(side => Vector3.Dot(place, side) < _points.Max(point => Vector3.Dot(point, side)));

    /// <summary>Returns the pieces that aren't attached to the largest one, neither directly nor through others.</summary>
    public static List<MeshPiece> FindLoose(Mesh mesh, float gap)
    {
        var loose = Split(mesh).OrderByDescending(static piece => piece.Size).ToList();
        Queue<MeshPiece> held = new([loose[0]]);
        loose.RemoveAt(0);
        while (held.TryDequeue(out var holder))
        {
            foreach (var piece in loose.FindAll(piece => !IsApart(holder, piece, gap)))
            {
                held.Enqueue(piece);
                loose.Remove(piece);
            }
        }
        return loose;
    }

    /// <summary>Splits a mesh into its connected pieces, moved by the given offset.</summary>
    public static IEnumerable<MeshPiece> Split(Mesh mesh, Vector3 at = default)
    {
        // Merges vertices at the same position, which are separate where the faces have different normals.
        var places = new Dictionary<Vector3, int>();
        var corners = mesh.Vertices.Select(place => places.TryAdd(Vector3.Round(place * 5000), places.Count)
            ? places.Count - 1
            : places[Vector3.Round(place * 5000)]).ToArray();
        var above = Enumerable.Range(0, places.Count).ToArray();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            above[Top(corners[mesh.Triangles[i]])] = Top(corners[mesh.Triangles[i + 1]]);
            above[Top(corners[mesh.Triangles[i]])] = Top(corners[mesh.Triangles[i + 2]]);
        }
        var pieces = new Dictionary<int, MeshPiece>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var top = Top(corners[mesh.Triangles[i]]);
            if (!pieces.TryGetValue(top, out var piece))
                pieces[top] = piece = new MeshPiece();
            piece.Add(
                at + mesh.Vertices[mesh.Triangles[i]], at + mesh.Vertices[mesh.Triangles[i + 1]],
                at + mesh.Vertices[mesh.Triangles[i + 2]]);
        }
        return pieces.Values;

        int Top(int corner)
        {
            while (above[corner] != corner)
                corner = above[corner] = above[above[corner]];
            return corner;
        }
    }

    private void Add(params ReadOnlySpan<Vector3> triangle)
    {
        foreach (var point in triangle)
        {
            _points.Add(point);
            (_min, _max) = (Vector3.Min(_min, point), Vector3.Max(_max, point));
        }
        var side = Vector3.Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
        if (side.Length() > 1e-7f)
            _sides.Add(Vector3.Normalize(side));
    }

    /// <summary>True when the pieces are further apart than the gap, by the separating axis test.</summary>
    private static bool IsApart(MeshPiece a, MeshPiece b, float gap) =>
        Vector3.Max(a._min - b._max, b._min - a._max) is var between && MathF.Max(between.X, MathF.Max(between.Y, between.Z)) > gap
        || a._sides.Any(side => IsBeyond(a, b, side, gap)) || b._sides.Any(side => IsBeyond(b, a, side, gap));

    private static bool IsBeyond(MeshPiece a, MeshPiece b, Vector3 side, float gap) =>
        b._points.Min(point => Vector3.Dot(point, side)) - a._points.Max(point => Vector3.Dot(point, side)) > gap;
}
