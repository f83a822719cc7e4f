/*
 * Picks a start point and a direction for a new particle, in the effect's own coordinates. The
 * factory methods store a kind with its size and angle, and Pick branches on that kind. Mesh
 * shapes go on to OnSurface, which passes through world space because the mesh may belong to
 * another object. ParticleEffect then applies the speed and, if particles stay in the world,
 * converts both results.
 */
namespace Duskroll.Engine.Drawing;

/// <summary>Where particles start and in which direction they leave; z is the effect's forward direction.</summary>
public readonly record struct ParticleShape
{
    private enum Kind { Cone, Sphere, Box, Mesh }

    private readonly Kind _kind;
    private readonly Vector3 _size;
    private readonly float _angle;

    private ParticleShape(Kind kind, Vector3 size, float angle = 0, MeshRenderer? source = null) =>
        (_kind, _size, _angle, Source) = (kind, size, angle, source);

    /// <summary>The mesh from whose surface particles start; null for other shapes.</summary>
    public MeshRenderer? Source { get; }

    /// <summary>Forward within an angle in degrees, from a disc.</summary>
    public static ParticleShape Cone(float angle, float radius = 0) => new(Kind.Cone, new Vector3(radius), angle);

    /// <summary>Outwards in all directions, from within a sphere.</summary>
    public static ParticleShape Sphere(float radius = 0) => new(Kind.Sphere, new Vector3(radius));

    /// <summary>Forward, from within a box.</summary>
    public static ParticleShape Box(Vector3 size) => new(Kind.Box, size);

    /// <summary>From a mesh's surface, along its normals.</summary>
    public static ParticleShape From(MeshRenderer source) => new(Kind.Mesh, default, source: source);

    internal (Vector3 Position, Vector3 Direction) Pick(RandomSource random, SceneObject effect)
    {
        switch (_kind)
        {
            case Kind.Sphere:
                var out3 = random.InsideSphere(1);
                // Taken before the radius is applied, so a radius of 0 still spreads particles.
                // Too near the centre no direction can be derived, so up is used.
                var direction = out3.LengthSquared() > 1e-6f ? Vector3.Normalize(out3) : Vector3.UnitY;
                return (out3 * _size, direction);
            case Kind.Box:
                return (new Vector3(
                    random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)) * _size, Vector3.UnitZ);
            // A source that is gone or has no whole triangle ends in the default case with size
            // and angle 0: from the origin, straight forward.
            case Kind.Mesh when Source.Exists() && Source.Mesh is { Triangles.Length: >= 3 } mesh:
                return OnSurface(random, effect, Source, mesh);
            default:
                var aside = random.InsideCircle(1);
                // The disc point also sets the lean, so particles at the rim lean most: at 45
                // degrees the tangent is 1. The clamp to 89 keeps the tangent from blowing up at
                // 90.
                var lean = MathF.Tan(Math.Clamp(_angle, 0, 89) * Maths.ToRadians);
                return (new Vector3(aside * _size.X, 0), Vector3.Normalize(new Vector3(aside * lean, 1)));
        }
    }

    private static (Vector3, Vector3) OnSurface(RandomSource random, SceneObject effect, MeshRenderer source, Mesh mesh)
    {
        // Picks triangles regardless of their area, so finely divided parts of a mesh emit more.
        var at = random.Range(0, mesh.Triangles.Length / 3) * 3;
        var (a, b, c) = (mesh.Vertices[mesh.Triangles[at]], mesh.Vertices[mesh.Triangles[at + 1]], mesh.Vertices[mesh.Triangles[at + 2]]);
        var (u, v) = (random.Value, random.Value);
        // Folds points beyond the triangle's far edge back inside: (0.8, 0.6) becomes (0.2, 0.4).
        if (u + v > 1)
            (u, v) = (1 - u, 1 - v);
        var point = source.Object.ToWorld(a + ((b - a) * u) + ((c - a) * v));
        var normal = Vector3.Cross(b - a, c - a);
        normal = source.Object.DirectionToWorld(normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY);
        return (effect.ToLocal(point), effect.DirectionToLocal(normal));
    }
}
