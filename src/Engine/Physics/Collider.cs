using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Physics;

/// <summary>A solid or a trigger volume at the place of its object. Sizes are the object's own and grow with its scale.</summary>
public abstract class Collider : Component
{
    private PhysicsWorld? _world;

    private protected Collider()
    {
    }

    /// <summary>The middle, in the object's own space.</summary>
    public Vector3 Center { get; set => SetShape(ref field, value); }

    /// <summary>A trigger volume blocks nothing and answers no ray; it reports what comes in and goes out.</summary>
    public bool IsTrigger { get; set => SetShape(ref field, value); }

    /// <summary>The body that it moves with: the nearest one on its object or above.</summary>
    public RigidBody? Body { get; internal set; }

    /// <summary>The box around it in the world; empty at the object's place while it is off.</summary>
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

    /// <summary>The solver's body that holds the shapes, unless they are part of a compound.</summary>
    internal Jitter2.Dynamics.RigidBody? Holder { get; set; }

    /// <summary>The body that physics moves and that the shapes are part of.</summary>
    internal RigidBody? Compound { get; set; }

    /// <summary>Tells colliders apart in an order that is the same in every run.</summary>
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

    /// <summary>Adds the convex parts, in the object's own space, at a scale.</summary>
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
