using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Physics;

/// <summary>Base of solids and trigger volumes. Sizes are in local space and scale with the object.</summary>
public abstract class Collider : Component
{
    private PhysicsWorld? _world;

    private protected Collider()
    {
    }

    /// <summary>Centre in local space.</summary>
    public Vector3 Center { get; set => SetShape(ref field, value); }

    /// <summary>A trigger volume blocks nothing and is ignored by rays; it reports the colliders that enter and leave it.</summary>
    public bool IsTrigger { get; set => SetShape(ref field, value); }

    /// <summary>The body that this collider moves with: the nearest one on its object or above; null for static colliders.</summary>
    public RigidBody? Body { get; internal set; }

    /// <summary>Bounding box in world space; empty while the collider is disabled.</summary>
    public Bounds Bounds
    {
        get
        {
            _world?.Refresh();
            if (Shapes.Count == 0)
                return new Bounds(Object.Position, default);
            var bounds = Shapes[0].Bounds;
            for (var i = 1; i < Shapes.Count; i++)
                bounds = bounds.Around(Shapes[i].Bounds);
            return bounds;
        }
    }

    internal List<ColliderShape> Shapes { get; } = [];

    /// <summary>The solver's body that holds the shapes; null when they are part of a compound.</summary>
    internal Jitter2.Dynamics.RigidBody? Holder { get; set; }

    /// <summary>The dynamic body that the shapes are part of, if any.</summary>
    internal RigidBody? Compound { get; set; }

    /// <summary>Number that orders colliders identically in every run, which keeps the simulation deterministic.</summary>
    internal int Serial { get; set; }

    internal bool IsStale { get; set; }

    internal bool ShapeIsStale { get; set; }

    internal Vector3 BuiltScale { get; set; }

    internal bool InPhysics => _world != null && !Destroyed && ActiveInScene;

    protected sealed override void OnEnabled()
    {
        _world = Host.Get<PhysicsWorld>();
        Object.PoseMoved += MarkStale;
        ShapeIsStale = true;
        _world.Add(this);
    }

    protected sealed override void OnDisabled()
    {
        Object.PoseMoved -= MarkStale;
        _world?.Remove(this);
        _world = null;
    }

    /// <summary>Adds the convex shapes in local space, at the given scale.</summary>
    internal abstract void BuildShapes(Vector3 scale);

    internal void MarkStale() => _world?.MarkStale(this);

    private protected void ShapeChanged()
    {
        ShapeIsStale = true;
        MarkStale();
    }

    private protected void SetShape<T>(ref T measure, T value)
    {
        if (EqualityComparer<T>.Default.Equals(measure, value))
            return;
        measure = value;
        ShapeChanged();
    }
}
