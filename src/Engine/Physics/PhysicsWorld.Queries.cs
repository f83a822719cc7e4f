using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Duskroll.Engine.Physics;

// Ray casts, sweeps, overlaps and penetration queries. All of them ignore trigger volumes.
public sealed partial class PhysicsWorld
{
    private const float FarUp = 20;

    private readonly List<ColliderShape> _near = [];
    private readonly List<RayHit> _hits = [];

    /// <summary>Finds the nearest collider along a ray. Colliders that contain the origin are ignored.</summary>
    public bool RayCast(Vector3 origin, Vector3 direction, out RayHit hit, float length = 1000, int mask = Layers.All)
    {
        RayCastAll(origin, direction, _hits, length, mask);
        hit = _hits.Count > 0 ? _hits[0] : default;
        return _hits.Count > 0;
    }

    /// <summary>Finds all colliders along a ray, nearest first, each once.</summary>
    public void RayCastAll(Vector3 origin, Vector3 direction, List<RayHit> hits, float length = 1000, int mask = Layers.All)
    {
        hits.Clear();
        var square = direction.LengthSquared();
        if (!(square > 0) || !(length > 0))
            return;
        Refresh();
        direction /= MathF.Sqrt(square);
        var (start, way) = (origin.ToJitter(), direction.ToJitter());
        _near.Clear();
        var sink = new ShapeSink(_near, mask);
        _solver.DynamicTree.Query(ref sink, start, way);
        foreach (var shape in _near)
        {
            if (shape.RayCast(start, way, out var normal, out var distance) && distance > 0 && distance <= length)
                AddNearest(hits, new RayHit(shape.Owner, origin + (direction * distance), normal.ToVector(), distance));
        }
        CollectionsMarshal.AsSpan(hits).Sort(static (a, b) =>
        {
            var order = a.Distance.CompareTo(b.Distance);
            return order != 0 ? order : a.Collider.Serial.CompareTo(b.Collider.Serial);
        });
    }

    /// <summary>Sphere cast: returns how far the sphere can move along a unit vector before it hits a collider, at most
    /// <paramref name="length"/>. Ignores colliders that it touches at the start, and those thinner than <paramref name="slimmest"/> on all
    /// sides.</summary>
    public float MoveSphere(Vector3 origin, float radius, Vector3 direction, float length, int mask = Layers.All, float slimmest = 0)
    {
        Refresh();
        var way = direction * length;
        FindNear(new Bounds(origin + (way / 2), (Vector3.Abs(way) / 2) + new Vector3(radius)), mask, triggers: false);
        var (sphere, room) = (SupportPrimitives.CreateSphere(radius), length);
        foreach (var shape in _near)
        {
            var (body, size) = (shape.RigidBody, shape.Bounds.Size);
            if (MathF.Max(size.X, size.Z) >= slimmest && NarrowPhase.Sweep(sphere, shape, JQuaternion.Identity,
                body.Orientation, origin.ToJitter(), body.Position,
                    direction.ToJitter(), default, out _, out _, out _, out var distance) && distance > 0)
                room = MathF.Min(room, distance);
        }
        return room;
    }

    /// <summary>Finds the colliders that overlap a sphere, in the order in which they were added to the world.</summary>
    public void OverlapSphere(Vector3 center, float radius, List<Collider> found, int mask = Layers.All)
    {
        found.Clear();
        Refresh();
        FindNear(new Bounds(center, new Vector3(radius)), mask, triggers: false);
        var sphere = SupportPrimitives.CreateSphere(radius);
        foreach (var shape in _near)
        {
            var body = shape.RigidBody;
            if (found.Contains(shape.Owner) ||
                !NarrowPhase.Overlap(sphere, shape, JQuaternion.Identity, body.Orientation, center.ToJitter(), body.Position))
                continue;
            found.Add(shape.Owner);
        }
        CollectionsMarshal.AsSpan(found).Sort(static (a, b) => a.Serial.CompareTo(b.Serial));
    }

    /// <summary>Shortest horizontal vector that moves an upright box out of another collider; false when they don't overlap. The pose is
    /// that of the box's object.</summary>
    public bool FindWayOut(
        BoxCollider box, Vector3 position, Quaternion rotation, Collider other, out Vector3 direction, out float distance)
    {
        Refresh();
        (direction, distance) = (default, 0);
        var half = box.Size * box.BuiltScale / 2;
        var center = position + Vector3.Transform(box.Center * box.BuiltScale, rotation);
        var reach = half.Length();
        foreach (var shape in other.Shapes)
        {
            // Early out: most of a large collider's shapes are far away.
            var (least, most) = (shape.WorldBoundingBox.Min, shape.WorldBoundingBox.Max);
            if (center.X + reach < least.X || center.X - reach > most.X || center.Z + reach < least.Z || center.Z - reach > most.Z)
                continue;
            if (!FindWayOut(half, shape, out var normal, out var depth))
                continue;
            // The box is extended far up and down, so that the shortest way out is horizontal.
            if (MathF.Abs(normal.Y) > 0.01f)
                FindWayOut(half + new Vector3(0, FarUp, 0), shape, out normal, out depth);
            if (depth > distance)
                (direction, distance) = (-normal, depth);
        }
        return distance > 0;

        bool FindWayOut(Vector3 half, ColliderShape shape, out Vector3 normal, out float depth)
        {
            var (support, body) = (SupportPrimitives.CreateBox(half.ToJitter()), shape.RigidBody);
            var overlaps = NarrowPhase.MprEpa(support, shape, rotation.ToJitter(), body.Orientation, center.ToJitter(), body.Position,
                out _, out _, out var way, out depth);
            normal = way.ToVector();
            return overlaps;
        }
    }

    /// <summary>Finds the solid colliders without a body: the static map, without what blocks only cameras.</summary>
    internal void FindStatic(List<Collider> found)
    {
        found.Clear();
        Refresh();
        foreach (var collider in _colliders)
        {
            if (collider is { Body: null, IsTrigger: false, InPhysics: true, Object.Layer: not Layers.Roof })
                found.Add(collider);
        }
    }

    internal static bool OverlapsBox(ColliderShape shape, Vector3 center, Vector3 size)
    {
        var body = shape.RigidBody;
        return NarrowPhase.Overlap(
            SupportPrimitives.CreateBox((size / 2).ToJitter()), shape, JQuaternion.Identity, body.Orientation,
            center.ToJitter(), body.Position);
    }

    private static void AddNearest(List<RayHit> hits, RayHit hit)
    {
        for (var i = 0; i < hits.Count; i++)
        {
            if (hits[i].Collider != hit.Collider)
                continue;
            if (hit.Distance < hits[i].Distance)
                hits[i] = hit;
            return;
        }
        hits.Add(hit);
    }

    private void FindNear(Bounds bounds, int mask, bool triggers)
    {
        _near.Clear();
        var sink = new ShapeSink(_near, mask, triggers);
        _solver.DynamicTree.Query(ref sink, new JBoundingBox(bounds.Min.ToJitter(), bounds.Max.ToJitter()));
    }

    private readonly struct ShapeSink(List<ColliderShape> found, int mask, bool triggers = false) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy item)
        {
            if (item is ColliderShape { Owner: { InPhysics: true } owner } shape && (triggers || !owner.IsTrigger)
                && Layers.Has(mask, owner.Object.Layer))
                found.Add(shape);
        }
    }
}
