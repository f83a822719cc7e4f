/*
 * Keeps the solver in line with the scene and steps it. Components only queue their changes
 * through the MarkStale methods; Refresh applies them and has to run before solver state is used.
 * A step refreshes, runs the solver, lets the bodies copy their poses to their objects, refreshes
 * again and reports touches. ShowBodies moves the objects ahead for drawing and back again,
 * without changing the solver. Solid colliders of a dynamic body share that body's holder, while
 * others get a holder of their own.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Duskroll.Engine.Physics;

/// <summary>The physics simulation of one host, stepped by its physics steps. Queries always use the poses that were set last.</summary>
public sealed partial class PhysicsWorld : IBroadPhaseFilter, IDisposable
{
    private readonly World _solver = new() { SolveMode = SolveMode.Deterministic };
    /// <summary>
    /// One mask per layer, indexed by layer number. SetTouching writes both directions, so a pair
    /// can be looked up from either side.
    /// </summary>
    private readonly int[] _touching = new int[Layers.Count];
    private readonly List<Collider> _colliders = [];
    private readonly List<Collider> _staleColliders = [];
    private readonly List<RigidBody> _staleBodies = [];
    private readonly List<RigidBody> _bodies = [];
    private int _serial;
    private int _staticVersion;
    private float _shownAhead;
    private bool _refreshing;

    public PhysicsWorld(Host host)
    {
        _solver.BroadPhaseFilter = this;
        Array.Fill(_touching, Layers.All);
        // Afterwards ExplodingTank and IgnoreTank touch only the layers 0, 11, 19 and 20: each of
        // their masks is 1 + 2048 + 524288 + 1048576 = 1574913.
        for (var layer = 0; layer < Layers.Count; layer++)
        {
            SetTouching(layer, Layers.Interface, false);
            SetTouching(layer, Layers.BoxLight, false);
            SetTouching(layer, Layers.Roof, false);
            var isGround = layer is Layers.Default or Layers.Bump or Layers.ShortWall or Layers.Wall;
            SetTouching(layer, Layers.ExplodingTank, isGround);
            SetTouching(layer, Layers.IgnoreTank, isGround);
        }
        host.Hook(FramePhase.Input, () => ShowBodies(0));
        host.Hook(FramePhase.Physics, Step);
        host.Hook(FramePhase.Animation, () => ShowBodies(host.Clock.SincePhysics));
    }

    public Vector3 Gravity
    {
        get => _solver.Gravity.ToVector();
        set => _solver.Gravity = value.ToJitter();
    }

    /// <summary>Increases when a static collider is added, removed or moved.</summary>
    internal int StaticVersion
    {
        get
        {
            Refresh();
            return _staticVersion;
        }
    }

    /// <summary>Whether colliders on two layers block each other and report contacts.</summary>
    public bool AreTouching(int layer, int other) => Layers.Has(_touching[layer], other);

    public void SetTouching(int layer, int other, bool touching)
    {
        Set(layer, other);
        Set(other, layer);

        void Set(int a, int b) => _touching[a] = touching ? _touching[a] | (1 << b) : _touching[a] & ~(1 << b);
    }

    public void Dispose() => _solver.Dispose();

    /// <summary>
    /// The solver ignores pairs that are refused here. Triggers are refused because they must not
    /// block; FindTouches finds them with its own query. Two static colliders both have a null
    /// body, which counts as the same one.
    /// </summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
        proxyA is ColliderShape { Owner: { IsTrigger: false, InPhysics: true } a } &&
        proxyB is ColliderShape { Owner: { IsTrigger: false, InPhysics: true } b } &&
        a.Body != b.Body && AreTouching(a.Object.Layer, b.Object.Layer);

    internal void Add(Collider collider)
    {
        // Serials rise with each addition, which gives touches and query results a repeatable
        // order. A collider that is added again gets a new one.
        collider.Serial = ++_serial;
        _colliders.Add(collider);
        MarkStale(collider);
    }

    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        // The last query's results would keep the collider, and with it the scene, in memory.
        _near.Clear();
        _hits.Clear();
        if (collider is { Body: null, IsTrigger: false })
            _staticVersion++;
        // Must come before the shapes are cleared, because RemovePart goes through them to take
        // them out of the body.
        Detach(collider);
        collider.Shapes.Clear();
    }

    internal void MarkStale(Collider collider)
    {
        if (collider.IsStale)
            return;
        collider.IsStale = true;
        _staleColliders.Add(collider);
    }

    internal void Add(RigidBody body) => _bodies.Add(body);

    internal void Remove(RigidBody body) => _bodies.Remove(body);

    internal void MarkStale(RigidBody body, bool rebuild)
    {
        // Merged before the early return; otherwise a rebuild that is requested after a mere move
        // would be lost.
        body.NeedsRebuild |= rebuild;
        if (body.IsStale)
            return;
        body.IsStale = true;
        _staleBodies.Add(body);
    }

    internal JitterBody NewHolder(MotionType type)
    {
        var holder = _solver.CreateRigidBody();
        holder.MotionType = type;
        return holder;
    }

    internal void Drop(JitterBody holder)
    {
        // Components can still be disabled after the solver was disposed, and then there is
        // nothing left to remove.
        if (!_solver.IsDisposed)
            _solver.Remove(holder);
    }

    /// <summary>Applies the poses and shapes that changed since the last query or step.</summary>
    internal void Refresh()
    {
        // A nested call returns at once and leaves the queues to the pass that is already running.
        if (_refreshing || (_staleColliders.Count == 0 && _staleBodies.Count == 0))
            return;
        _refreshing = true;
        // Colliders go first: placing them can add or remove parts, which queues their bodies for
        // the second loop of the same pass.
        for (var i = 0; i < _staleColliders.Count; i++)
        {
            // Cleared before Place, so that a change made during it can be queued again.
            _staleColliders[i].IsStale = false;
            if (_staleColliders[i].InPhysics)
                Place(_staleColliders[i]);
        }
        _staleColliders.Clear();
        for (var i = 0; i < _staleBodies.Count; i++)
        {
            _staleBodies[i].IsStale = false;
            if (_staleBodies[i].InPhysics)
                _staleBodies[i].Place();
        }
        _staleBodies.Clear();
        _refreshing = false;
    }

    private void Step()
    {
        Refresh();
        _solver.Step(Clock.PhysicsDelta, multiThread: false);
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Follow();
        // Following has moved objects. Colliders with their own holder, such as triggers below a
        // dynamic body, must catch up before touches are measured.
        Refresh();
        ReportTouches();
    }

    /// <summary>Moves loose bodies to where they will be some seconds after the last physics step, to draw them there; 0 puts them back.
    /// Otherwise they would move in jerks, since frames and steps come at different times. The solver knows their velocities, so this needs
    /// no <see cref="SteppedMotion"/>.</summary>
    private void ShowBodies(float ahead)
    {
        // If 0 is already shown, Step has left the objects at the solver's poses, and there is
        // nothing to move.
        if (ahead == _shownAhead)
            return;
        _shownAhead = ahead;
        for (var i = 0; i < _bodies.Count; i++)
        {
            // Code has moved it since.
            if (!_bodies[i].IsStale)
                _bodies[i].Follow(ahead);
        }
    }

    private void Place(Collider collider)
    {
        var item = collider.Object;
        var world = item.World;
        // The first three rows of the matrix are the object's scaled axes, so their lengths are
        // the scale: a first row of (0, 2, 0) gives 2 for X, whatever the rotation.
        var scale = new Vector3(
            new Vector3(world.M11, world.M12, world.M13).Length(),
            new Vector3(world.M21, world.M22, world.M23).Length(),
            new Vector3(world.M31, world.M32, world.M33).Length());
        // Rotation changes the scale slightly by rounding; that needs no new shapes.
        if (collider.ShapeIsStale || (scale - collider.BuiltScale).LengthSquared() > 1e-6f)
        {
            // Detach needs the old shapes, so it comes before Clear. It also resets Compound,
            // which makes the code below add the new shapes to the body.
            Detach(collider);
            collider.Shapes.Clear();
            collider.BuildShapes(scale);
            (collider.ShapeIsStale, collider.BuiltScale) = (false, scale);
        }
        var body = item.GetAbove<RigidBody>(inactive: true);
        // A disabled body counts as none, so its colliders become static.
        collider.Body = body is { InPhysics: true } ? body : null;
        // Only solid colliders merge into a dynamic body. Its triggers, and all colliders of a
        // kinematic body, get a kinematic holder that is set to their object's pose.
        var compound = collider is { IsTrigger: false, Body.IsDynamic: true } ? collider.Body : null;
        if (compound != collider.Compound)
            Detach(collider);
        if (compound != null)
        {
            if (collider.Compound == null)
                compound.AddPart(collider);
            collider.Compound = compound;
            return;
        }
        var type = collider.Body == null ? MotionType.Static : MotionType.Kinematic;
        if (collider is { Body: null, IsTrigger: false })
            _staticVersion++;
        if (collider.Holder == null)
        {
            collider.Holder = NewHolder(type);
            foreach (var shape in collider.Shapes)
            {
                // The holder carries the object's pose and the shapes have the scale built in, so
                // they sit at its origin.
                shape.Place(Vector3.Zero, Quaternion.Identity);
                collider.Holder.AddShape(shape, MassInertiaUpdateMode.Preserve);
            }
        }
        // Enabling or disabling a kinematic body above the collider only switches the type; holder
        // and shapes stay.
        if (collider.Holder.MotionType != type)
            collider.Holder.MotionType = type;
        collider.Holder.Position = item.Position.ToJitter();
        collider.Holder.Orientation = item.Rotation.ToJitter();
    }

    private void Detach(Collider collider)
    {
        collider.Compound?.RemovePart(collider);
        collider.Compound = null;
        if (collider.Holder != null)
            Drop(collider.Holder);
        collider.Holder = null;
    }
}
