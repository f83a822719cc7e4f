using Duskroll.Engine.Drawing;

namespace Duskroll.Tests.Garage;

/// <summary>A triangle of a mesh, with the colours of its corners.</summary>
internal sealed class MeshFace
{
    private readonly Vector3[] _corners;
    private readonly Vector3[] _colors;
    private readonly Vector3 _normal;
    private readonly float _distance;

    private MeshFace(Mesh mesh, int[] corners)
    {
        _corners = [.. corners.Select(i => mesh.Vertices[i])];
        _colors = [.. corners.Select(i => new Vector3(mesh.Colors[i].R, mesh.Colors[i].G, mesh.Colors[i].B))];
        _normal = Vector3.Normalize(Vector3.Cross(_corners[1] - _corners[0], _corners[2] - _corners[0]));
        _distance = Vector3.Dot(_normal, _corners[0]);
    }

    /// <summary>Finds visible places where two faces of different colours lie in the same plane, so that the video card shows now one, now
    /// the other. Faces that look down are ignored.</summary>
    public static IEnumerable<Vector3> FindFlickering(Mesh mesh)
    {
        const float near = 0.0005f;
        const float lowest = -0.6f;
        var all = mesh.Triangles.Chunk(3).Select(corners => new MeshFace(mesh, corners)).Where(static face => face._normal.IsFinite())
            .ToList();
        var faces = all.Where(static face => face._normal.Y > lowest).OrderBy(static face => face._distance).ToList();
        for (var i = 0; i < faces.Count; i++)
        {
            for (var j = i + 1; j < faces.Count && faces[j]._distance - faces[i]._distance < near; j++)
            {
                if (Vector3.Dot(faces[i]._normal, faces[j]._normal) > 0.9999f
                    && faces[i].FindOtherColour(faces[j]) is { } place && !IsInside(all, place, faces[i]._normal))
                    yield return place;
            }
        }
    }

    /// <summary>A point inside a solid leaves more solids on its way out than it enters.</summary>
    private static bool IsInside(List<MeshFace> faces, Vector3 place, Vector3 way)
    {
        const float touching = 0.002f;
        return faces.Sum(face =>
        {
            var facing = Vector3.Dot(face._normal, way);
            var far = (face._distance - Vector3.Dot(face._normal, place)) / facing;
            return MathF.Abs(facing) > 1e-4f && far > touching && face.SharesAt(place + (way * far)) != null ? MathF.Sign(facing) : 0;
        }) > 0;
    }

    /// <summary>A point well inside both triangles where their colours differ.</summary>
    private Vector3? FindOtherColour(MeshFace other)
    {
        const int points = 10;
        const float seen = 0.04f;
        for (var u = 1; u < points; u++)
        {
            for (var v = 1; v < points - u; v++)
            {
                var (b, c) = ((float)u / points, (float)v / points);
                var place = Mix(_corners, new(1 - b - c, b, c));
                if (other.SharesAt(place) is { } shares
                    && Vector3.Abs(Mix(_colors, new(1 - b - c, b, c)) - Mix(other._colors, shares)) is var between
                    && between.X + between.Y + between.Z > seen)
                    return place;
            }
        }
        return null;
    }

    /// <summary>The corners' shares of a point in the triangle's plane; null when it is outside.</summary>
    private Vector3? SharesAt(Vector3 place)
    {
        var (right, up, at) = (_corners[1] - _corners[0], _corners[2] - _corners[0], place - _corners[0]);
        var area = Vector3.Dot(Vector3.Cross(right, up), _normal);
        var (b, c) = (Vector3.Dot(Vector3.Cross(at, up), _normal) / area, Vector3.Dot(Vector3.Cross(right, at), _normal) / area);
        return b > 0 && c > 0 && b + c < 1 ? new(1 - b - c, b, c) : null;
    }

    private static Vector3 Mix(Vector3[] corners, Vector3 shares) =>
        (corners[0] * shares.X) + (corners[1] * shares.Y) + (corners[2] * shares.Z);
}
