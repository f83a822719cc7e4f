/*
 * Describes one convex shape to the physics solver, which asks it for farthest points, mass and
 * ray hits. A shape is either a core with a radius or a set of points, and the methods branch on
 * whether _points is null. Place sets the pose within the holding body; the queries turn their
 * input into the shape's own frame, solve there and turn the result back. Place must therefore run
 * before the queries can reflect Offset and OwnTurn.
 */
using Duskroll.Engine.Drawing;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Duskroll.Engine.Physics;

/// <summary>One convex shape of a collider: a box, sphere or capsule (a core with a radius), or a convex hull.</summary>
internal sealed class ColliderShape : RigidBodyShape
{
    /// <summary>
    /// Half extents from the centre: a box has three, a capsule only half its straight part along
    /// y.
    /// </summary>
    private readonly Vector3 _core;
    private readonly float _radius;
    private readonly Vector3[]? _points;

    public ColliderShape(Collider owner, Vector3 core, float radius)
    {
        Owner = owner;
        // The solver needs a volume, so flat shapes get a minimum thickness.
        _core = radius > 0 ? Vector3.Abs(core) : Vector3.Max(Vector3.Abs(core), new Vector3(0.001f));
        _radius = radius;
    }

    public ColliderShape(Collider owner, Vector3[] points)
    {
        Owner = owner;
        _points = points;
    }

    public Collider Owner { get; }

    /// <summary>Position in the collider's object, including scale.</summary>
    public Vector3 Offset { get; init; }

    /// <summary>Rotation in the collider's object.</summary>
    public Quaternion OwnTurn { get; init; } = Quaternion.Identity;

    public Bounds Bounds => Bounds.FromMinMax(WorldBoundingBox.Min.ToVector(), WorldBoundingBox.Max.ToVector());

    /// <summary>
    /// Volume of the box around the shape, so round shapes count as larger than they are. The lower
    /// limit keeps the mass above zero for flat point sets.
    /// </summary>
    public float Volume
    {
        get
        {
            var size = LocalSize;
            return MathF.Max(size.X * size.Y * size.Z, 1e-6f);
        }
    }

    public Vector3 PlacedOffset { get; private set; }

    private Quaternion Turn { get; set; } = Quaternion.Identity;

    private Vector3 LocalSize => _points == null ? 2 * (_core + new Vector3(_radius)) : Bounds.Of(_points).Size;

    /// <summary>Sets the pose within the body that holds the shape.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        // OwnTurn applies first, then the object's rotation. Offset is turned by the latter alone,
        // as it is given in the object's axes.
        Turn = rotation * OwnTurn;
        PlacedOffset = position + Vector3.Transform(Offset, rotation);
    }

    public override void SupportMap(in JVector direction, out JVector result)
    {
        // The conjugate undoes Turn only while Turn has unit length.
        var way = Vector3.Transform(direction.ToVector(), Quaternion.Conjugate(Turn));
        result = (PlacedOffset + Vector3.Transform(Farthest(way), Turn)).ToJitter();
    }

    public override void GetCenter(out JVector point) => point = PlacedOffset.ToJitter();

    /// <summary>Exact for boxes, an approximation for other shapes.</summary>
    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass)
    {
        mass = Volume;
        com = PlacedOffset.ToJitter();
        // Inertia of a solid box with density 1: a cube of side 1 has mass 1 and gets 1/12 + 1/12
        // = 1/6 about each axis.
        var square = LocalSize * LocalSize * mass / 12;
        var own = JSymmetricMatrix.CreateScale(square.Y + square.Z, square.X + square.Z, square.X + square.Y);
        inertia = JSymmetricMatrix.Transform(own, JMatrix.CreateFromQuaternion(Turn.ToJitter()));
        var p = PlacedOffset;
        // Parallel axis theorem: moves the inertia from the shape's centre to the origin of the
        // holding body.
        inertia += new JSymmetricMatrix(
            mass * ((p.Y * p.Y) + (p.Z * p.Z)), -mass * p.X * p.Y, -mass * p.X * p.Z,
            mass * ((p.X * p.X) + (p.Z * p.Z)), -mass * p.Y * p.Z,
            mass * ((p.X * p.X) + (p.Y * p.Y)));
    }

    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        // Turning keeps lengths, so a lambda found in the shape's frame, in multiples of the
        // direction, holds for the caller's ray too.
        var back = Quaternion.Conjugate(Turn);
        var start = Vector3.Transform(origin.ToVector() - PlacedOffset, back);
        var way = Vector3.Transform(direction.ToVector(), back);
        Vector3 found;
        bool hit;
        if (_points is { Length: 3 })
            hit = MeetTriangle(start, way, out found, out lambda);
        else if (_points == null && _radius == 0)
            hit = MeetBox(start, way, out found, out lambda);
        else
            return base.LocalRayCast(origin, direction, out normal, out lambda);
        normal = Vector3.Transform(found, Turn).ToJitter();
        return hit;
    }

    private Vector3 Farthest(Vector3 way)
    {
        if (_points != null)
        {
            var best = _points[0];
            var most = Vector3.Dot(best, way);
            for (var i = 1; i < _points.Length; i++)
            {
                var reach = Vector3.Dot(_points[i], way);
                if (reach > most)
                    (best, most) = (_points[i], reach);
            }
            return best;
        }
        // The signs of the direction pick the farthest corner. A radius then adds its length along
        // the normalized direction, unless that is zero and can't be normalized.
        var corner = Vector3.CopySign(_core, way);
        var length = way.Length();
        return _radius > 0 && length > 0 ? corner + (way * (_radius / length)) : corner;
    }

    /// <summary>
    /// Cuts the ray with the pair of faces on each axis and keeps the latest entry and earliest
    /// exit. With half extents of 1, a start at x = -3 and a way of 2 along x, it enters at 1 and
    /// leaves at 2, so lambda is 1 and the normal is -x.
    /// </summary>
    private bool MeetBox(Vector3 start, Vector3 way, out Vector3 normal, out float lambda)
    {
        normal = default;
        lambda = 0;
        var enter = float.NegativeInfinity;
        var leave = float.PositiveInfinity;
        var side = 0;
        for (var i = 0; i < 3; i++)
        {
            // A ray parallel to these faces either misses or isn't limited by them; dividing by
            // zero is avoided.
            if (way[i] == 0)
            {
                if (MathF.Abs(start[i]) > _core[i])
                    return false;
                continue;
            }
            var a = (-_core[i] - start[i]) / way[i];
            var b = (_core[i] - start[i]) / way[i];
            if (MathF.Min(a, b) > enter)
                (enter, side) = (MathF.Min(a, b), i);
            leave = MathF.Min(leave, MathF.Max(a, b));
        }
        if (enter > leave || leave < 0)
            return false;
        // A ray that starts inside hits at once, with lambda 0 and a zero normal.
        if (enter <= 0)
            return true;
        lambda = enter;
        normal[side] = -MathF.Sign(way[side]);
        return true;
    }

    private bool MeetTriangle(Vector3 start, Vector3 way, out Vector3 normal, out float lambda)
    {
        var (a, b, c) = (_points![0], _points[1], _points[2]);
        normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        lambda = 0;
        var slope = Vector3.Dot(normal, way);
        // The ray runs along the triangle's plane, so there is no single crossing point to divide
        // for.
        if (MathF.Abs(slope) < 1e-9f)
            return false;
        lambda = Vector3.Dot(normal, a - start) / slope;
        var point = start + (way * lambda);
        var inside = Inside(a, b) && Inside(b, c) && Inside(c, a);
        // Both sides can be hit, and the normal is made to face against the ray.
        if (slope > 0)
            normal = -normal;
        return lambda > 0 && inside;

        // True if the point is on the inner side of the edge or on it, judged against the
        // triangle's own winding, so either corner order works.
        bool Inside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, point - from), Vector3.Cross(b - a, c - a)) >= 0;
    }
}
