namespace Duskroll.Engine.Physics;

/// <summary>A collider made of triangles, or of the convex hull of its points. Only a convex one can be a trigger volume or
/// belong to a body that physics moves.</summary>
public sealed class MeshCollider : Collider
{
    private Vector3[] _points = [];
    private int[] _triangles = [];

    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>Whether the hull of the points counts, not each triangle.</summary>
    public bool Convex { get; set => SetShape(ref field, value); }

    /// <summary>Three indices a triangle; none for a convex hull.</summary>
    public void SetMesh(ReadOnlySpan<Vector3> points, ReadOnlySpan<int> triangles)
    {
        foreach (var index in triangles)
        {
            if (index < 0 || index >= points.Length)
                throw new ArgumentException($"A triangle has the corner {index}, and there are {points.Length} points");
        }
        _points = points.ToArray();
        _triangles = triangles.ToArray();
        ShapeChanged();
    }

    internal override void BuildShapes(Vector3 scale)
    {
        if (Convex || _triangles.Length == 0)
        {
            if (_points.Length > 0)
                AddHull([.. _points.Select(p => (p + Center) * scale).Distinct()]);
            return;
        }
        for (var i = 0; i + 2 < _triangles.Length; i += 3)
        {
            Vector3[] corners = [At(_triangles[i]), At(_triangles[i + 1]), At(_triangles[i + 2])];
            if (Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).LengthSquared() > 1e-12f)
                AddHull(corners);
        }

        Vector3 At(int index) => (_points[index] + Center) * scale;
    }

    /// <summary>The points are told around their middle, which lies inside the hull.</summary>
    private void AddHull(Vector3[] points)
    {
        var middle = points.Aggregate(Vector3.Zero, (sum, p) => sum + p) / points.Length;
        for (var i = 0; i < points.Length; i++)
            points[i] -= middle;
        Shapes.Add(new ColliderShape(this, points) { Offset = middle });
    }
}
