/*
 * Represents an object and its solid colliders, the parts, by one solver body, the holder. Rebuild
 * creates the holder only for an enabled body that isn't kinematic, and fills it with shapes,
 * settings and velocities; Release saves the velocities and drops it. Changes are marked stale,
 * and PhysicsWorld.Refresh applies them through Place, while Follow copies poses back from the
 * solver to the object. Methods that act on the holder call Refresh first, so that a pending
 * rebuild is done.
 */
using Duskroll.Engine.Drawing;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Duskroll.Engine.Physics;

/// <summary>Combines the colliders on its object and below into one body, which is moved by code while kinematic and by physics
/// otherwise.</summary>
public sealed class RigidBody : Component
{
    private readonly List<Collider> _parts = [];
    private PhysicsWorld? _world;
    private JitterBody? _holder;
    /// <summary>
    /// Centre of mass relative to the object, along its rotated axes but in world units. Rebuild
    /// resets it to zero for a body that physics doesn't move.
    /// </summary>
    private Vector3 _centre;
    /// <summary>
    /// This and _spin, in radians per second, keep the motion while there is no holder; Rebuild
    /// hands them to the next one.
    /// </summary>
    private Vector3 _velocity;
    private Vector3 _spin;
    private bool _kinematic = true;
    private bool _writing;

    /// <summary>True when only code moves the body.</summary>
    public bool Kinematic
    {
        get => _kinematic;
        set
        {
            if (_kinematic == value)
                return;
            _kinematic = value;
            // Release saves velocities only while the body isn't kinematic, so these zeros last
            // and the body starts at rest when physics takes over again.
            if (value)
                (_velocity, _spin) = (Vector3.Zero, Vector3.Zero);
            RebindColliders();
        }
    }

    public float Mass { get; set => Set(ref field, value); } = 1;

    /// <summary>Share of the speed that is lost per second.</summary>
    public float Drag { get; set => Set(ref field, value); }

    public float AngularDrag { get; set => Set(ref field, value); } = 0.05f;

    public bool UseGravity { get; set => Set(ref field, value); } = true;

    /// <summary>World axes around which physics can't rotate the body.</summary>
    public Axes FrozenRotation { get; set => Set(ref field, value); }

    /// <summary>Metres per second; zero while kinematic.</summary>
    public Vector3 Velocity
    {
        get => _kinematic ? Vector3.Zero : _holder?.Velocity.ToVector() ?? _velocity;
        set
        {
            _world?.Refresh();
            _velocity = _kinematic ? Vector3.Zero : value;
            if (_holder != null)
                _holder.Velocity = _velocity.ToJitter();
        }
    }

    /// <summary>Degrees per second around the world axes; zero while kinematic.</summary>
    public Vector3 AngularVelocity
    {
        get => _kinematic ? Vector3.Zero : (_holder?.AngularVelocity.ToVector() ?? _spin) * Maths.ToDegrees;
        set
        {
            _world?.Refresh();
            _spin = _kinematic ? Vector3.Zero : value * Maths.ToRadians;
            if (_holder != null)
                _holder.AngularVelocity = _spin.ToJitter();
        }
    }

    /// <summary>Centre of mass in world space.</summary>
    public Vector3 CenterOfMass
    {
        get
        {
            _world?.Refresh();
            return Object.Position + Vector3.Transform(_centre, Object.Rotation);
        }
    }

    internal bool InPhysics => _world != null && !Destroyed;

    internal bool IsDynamic => InPhysics && !_kinematic;

    internal bool IsStale { get; set; }

    /// <summary>True when colliders were added or removed, not only moved.</summary>
    internal bool NeedsRebuild { get; set; }

    public void AddForceAt(Vector3 force, Vector3 point)
    {
        // A body that was just made dynamic gets its holder here; without it the force would be
        // lost. A kinematic body has none and ignores the force.
        _world?.Refresh();
        _holder?.AddForce(force.ToJitter(), point.ToJitter());
    }

    /// <summary>Changes the velocity at once, by impulse / mass.</summary>
    public void AddImpulseAt(Vector3 impulse, Vector3 point)
    {
        _world?.Refresh();
        _holder?.ApplyImpulse(impulse.ToJitter(), point.ToJitter());
    }

    /// <summary>Applies an impulse away from a point, which falls off linearly to zero at <paramref name="radius"/>; 0 means no falloff.
    /// <paramref name="lift"/> lowers the origin of the impulse by that many metres, so that things fly up.</summary>
    public void AddExplosion(float impulse, Vector3 point, float radius, float lift = 0)
    {
        _world?.Refresh();
        if (_holder == null)
            return;
        var from = point - new Vector3(0, lift, 0);
        // The push hits the nearest point of the parts' box. With the point (0, 0, 0), a lift of 1
        // and a box from (2, 0, -1) to (4, 2, 1), the origin is (0, -1, 0), the target (2, 0, 0)
        // and the way (2, 1, 0), so partly upwards.
        var target = _parts.Count == 0 ? CenterOfMass : Vector3.Clamp(from, PartBounds().Min, PartBounds().Max);
        var way = target - from;
        // Clamp returns the origin itself when it lies inside the box. That gives no direction, so
        // the centre of mass becomes the target.
        if (way.LengthSquared() < 1e-8f)
        {
            target = CenterOfMass;
            way = target - from;
        }
        // Measured from the real point, not the lowered one. In the example above it is 2, so a
        // radius of 10 leaves 1 - 0.2 = 0.8 of the impulse.
        var distance = (target - point).Length();
        if (radius > 0)
            impulse *= 1 - Maths.Clamp01(distance / radius);
        // Straight up when even the centre of mass gives no direction, since normalising a zero
        // vector would yield NaN.
        AddImpulseAt(way.LengthSquared() < 1e-8f ? new Vector3(0, impulse, 0) : Vector3.Normalize(way) * impulse, target);
    }

    protected override void OnEnabled()
    {
        _world = Host.Get<PhysicsWorld>();
        Object.PoseMoved += MarkMoved;
        _ = Object.World;
        _world.Add(this);
        RebindColliders();
    }

    protected override void OnDisabled()
    {
        Object.PoseMoved -= MarkMoved;
        _world?.Remove(this);
        // Needs _world to drop the holder, so it runs before that is cleared. The colliders are
        // rebound afterwards, when InPhysics is false and PhysicsWorld.Place no longer counts this
        // body.
        Release();
        _world = null;
        RebindColliders();
    }

    internal void AddPart(Collider collider)
    {
        _parts.Add(collider);
        // PhysicsWorld.Place calls this while Refresh goes through the colliders, so the rebuild
        // follows in the same pass.
        _world!.MarkStale(this, rebuild: true);
    }

    internal void RemovePart(Collider collider)
    {
        if (!_parts.Remove(collider))
            return;
        // The shapes leave at once, because the collider may get its own holder before this body
        // is rebuilt. The mass is only updated by the rebuild.
        foreach (var shape in collider.Shapes)
            _holder?.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
        _world?.MarkStale(this, rebuild: true);
    }

    /// <summary>Updates the solver's body with the colliders, settings and pose.</summary>
    internal void Place()
    {
        if (NeedsRebuild)
            Rebuild();
        NeedsRebuild = false;
        if (_holder == null)
            return;
        var rotation = Object.Rotation;
        // The solver's position is the centre of mass: with the object at (5, 0, 0), unrotated,
        // and a centre of (0, 1, 0), the holder is at (5, 1, 0). Follow reverses this.
        _holder.Position = (Object.Position + Vector3.Transform(_centre, rotation)).ToJitter();
        _holder.Orientation = rotation.ToJitter();
    }

    /// <summary>Copies the pose from the solver to the object, or the one that the body reaches after some more seconds.</summary>
    internal void Follow(float ahead = 0)
    {
        // Kinematic bodies have no holder, and a sleeping one hasn't moved, so neither overwrites
        // the object's pose.
        if (_holder is not { IsActive: true } || Destroyed)
            return;
        var (centre, rotation) = (_holder.Position.ToVector(), Quaternion.Normalize(_holder.Orientation.ToQuaternion()));
        if (ahead > 0)
        {
            var spin = _holder.AngularVelocity.ToVector();
            centre += ahead * _holder.Velocity.ToVector();
            // The pattern prevents a division by zero without spin. Multiplying from the left
            // turns around world axes: 2 radians per second for 0.01 seconds add 0.02 radians.
            if (spin.Length() is > 0 and var speed)
                rotation = Quaternion.CreateFromAxisAngle(spin / speed, speed * ahead) * rotation;
        }
        // Covers the reading of World too, so that MarkMoved ignores a PoseMoved that is raised
        // there.
        _writing = true;
        Object.SetPose(centre - Vector3.Transform(_centre, rotation), rotation);
        _ = Object.World;
        _writing = false;
    }

    internal void Release()
    {
        if (_holder == null)
            return;
        if (!_kinematic)
            (_velocity, _spin) = (_holder.Velocity.ToVector(), _holder.AngularVelocity.ToVector());
        _world!.Drop(_holder);
        _holder = null;
    }

    private void Rebuild()
    {
        Release();
        _centre = Vector3.Zero;
        if (!IsDynamic)
            return;
        var inverse = Quaternion.Conjugate(Object.Rotation);
        var volume = 0f;
        foreach (var part in _parts)
        {
            foreach (var shape in part.Shapes)
            {
                // The first pass places the shapes around the object to find the centre, weighted
                // by volume: a volume of 1 at x = 0 and one of 3 at x = 2 give x = 1.5.
                shape.Place(Vector3.Transform(part.Object.Position - Object.Position, inverse), inverse * part.Object.Rotation);
                _centre += shape.PlacedOffset * shape.Volume;
                volume += shape.Volume;
            }
        }
        // The lower limit avoids 0 / 0 without shapes; the centre then stays at the object.
        _centre /= MathF.Max(volume, 1e-9f);
        _holder = _world!.NewHolder(MotionType.Dynamic);
        foreach (var part in _parts)
        {
            // The second pass places the shapes around the centre of mass, because the solver
            // rotates a body around its own position.
            var place = Vector3.Transform(part.Object.Position - Object.Position, inverse) - _centre;
            foreach (var shape in part.Shapes)
            {
                shape.Place(place, inverse * part.Object.Rotation);
                _holder.AddShape(shape, MassInertiaUpdateMode.Preserve);
            }
        }
        ApplySettings();
        _holder.Velocity = _velocity.ToJitter();
        _holder.AngularVelocity = _spin.ToJitter();
    }

    /// <summary>
    /// Settings need no rebuild. Without a holder the value is only stored, and Rebuild applies it
    /// later.
    /// </summary>
    private void Set<T>(ref T setting, T value)
    {
        setting = value;
        ApplySettings();
    }

    private void ApplySettings()
    {
        if (_holder == null)
            return;
        var mass = MathF.Max(Mass, 0.001f);
        // Without parts there are no shapes to derive the inertia from, so it is set to the mass
        // on each axis.
        if (_parts.Count > 0)
            _holder.SetMassInertia(mass);
        else
            _holder.SetMassInertia(JSymmetricMatrix.CreateScale(mass, mass, mass), mass);
        // Drag counts per second but damping per step: with steps of 0.02 seconds, a drag of 0.5
        // becomes 0.01. Clamping keeps a huge drag from reversing the motion.
        _holder.Damping = (Maths.Clamp01(Drag * Clock.PhysicsDelta), Maths.Clamp01(AngularDrag * Clock.PhysicsDelta));
        _holder.AffectedByGravity = UseGravity;
        // The solver's angular flags are the linear ones, shifted.
        _holder.AllowedMotion = MotionAxes.All & ~(MotionAxes)((int)FrozenRotation * (int)MotionAxes.AngularX);
    }

    private Bounds PartBounds()
    {
        // Needs at least one part, which AddExplosion checks before the call.
        var bounds = _parts[0].Bounds;
        foreach (var part in _parts)
            bounds = bounds.Around(part.Bounds);
        return bounds;
    }

    private void RebindColliders()
    {
        _world?.MarkStale(this, rebuild: true);
        // Whether a collider is a part or has its own holder depends on this body's state, so
        // PhysicsWorld.Place has to decide again for each.
        foreach (var collider in Object.GetAllBelow<Collider>(inactive: true))
            collider.MarkStale();
    }

    private void MarkMoved()
    {
        // Poses from Follow come from the solver. Marking them would send them back, even those
        // moved ahead for drawing, and ShowBodies would then skip the body as stale.
        if (!_writing)
            _world?.MarkStale(this, rebuild: false);
    }
}
