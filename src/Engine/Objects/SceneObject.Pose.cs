/*
 * Computes an object's place in the world from its local position, rotation and scale and those of
 * its parents. The local setters store a value and call PoseChanged, which marks the cached matrix
 * stale here and below; the next read of World rebuilds it, parents first. The world-space setters
 * convert to the parent's space and then use the local ones. With a Placement, local X and Y come
 * from there, and moving also requests a repaint.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Objects;

// The object's transform, relative to its parent and in the world.
public sealed partial class SceneObject
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private Quaternion _worldRotation = Quaternion.Identity;
    /// <summary>
    /// While this is true, all descendants are stale too, since rebuilding a child reads its
    /// parent's World first.
    /// </summary>
    private bool _worldIsStale = true;

    /// <summary>Raised when the world transform changes, once until it is read again.</summary>
    internal event Action? PoseMoved;

    /// <summary>Layout of an object on a canvas; null for objects in 3D space. On a canvas, world coordinates are window pixels.</summary>
    public Placement? Placement { get; private set; }

    public Vector3 LocalPosition
    {
        get => Placement == null ? _localPosition : new(Placement.LocalPoint, _localPosition.Z);
        set
        {
            _localPosition = value;
            if (Placement != null)
                Placement.LocalPoint = new(value.X, value.Y);
            PoseChanged();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            PoseChanged();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            PoseChanged();
        }
    }

    /// <summary>Local rotation as pitch, yaw and roll in degrees; 0 to 360 when read.</summary>
    public Vector3 LocalAngles
    {
        get => Maths.ToEuler(_localRotation);
        set => LocalRotation = Maths.Euler(value);
    }

    public Vector3 Angles
    {
        get => Maths.ToEuler(Rotation);
        set => Rotation = Maths.Euler(value);
    }

    public Vector3 Position
    {
        get => World.Translation;
        // Below a parent whose matrix can't be inverted, such as one with zero scale, ToLocal
        // gives zero and the object lands on the parent's origin.
        set => LocalPosition = Parent?.ToLocal(value) ?? value;
    }

    public Quaternion Rotation
    {
        get
        {
            // Reading World refreshes _worldRotation if it is stale.
            _ = World;
            return _worldRotation;
        }
        // Removes the parent's turn: with the parent at yaw 90, a world yaw of 120 is stored as
        // 30. Normalizing keeps rounding errors from building up.
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>Transform from local to world space.</summary>
    public Matrix4x4 World
    {
        get
        {
            if (!_worldIsStale)
                return _world;
            // Vectors are multiplied from the left, so the leftmost matrix applies first: scale,
            // rotation, translation, then the parent.
            _world = Matrix4x4.CreateScale(_localScale * (Placement?.WindowScale ?? 1)) * Matrix4x4.CreateFromQuaternion(_localRotation);
            _world.Translation = LocalPosition;
            _worldRotation = _localRotation;
            if (Parent != null)
            {
                _world *= Parent.World;
                _worldRotation = Parent.Rotation * _localRotation;
            }
            // Multiplied in front, the mirror acts on local points before everything else, and
            // _worldRotation doesn't include it.
            if (Placement?.GetMirror() is { } mirror)
                _world = mirror * _world;
            _worldIsStale = false;
            return _world;
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);

    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(World, out var inverse) ? Vector3.Transform(point, inverse) : Vector3.Zero;

    /// <summary>
    /// Directions are only rotated; scale and position don't affect them, unlike in ToWorld.
    /// </summary>
    public Vector3 DirectionToWorld(Vector3 direction) => Vector3.Transform(direction, Rotation);

    public Vector3 DirectionToLocal(Vector3 direction) => Vector3.Transform(direction, Quaternion.Inverse(Rotation));

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void LookAt(Vector3 point, Vector3? up = null) => Rotation = Maths.LookRotation(point - Position, up);

    internal Placement Place()
    {
        if (Placement != null)
            return Placement;
        // A layer that was chosen explicitly is kept.
        if (Layer == Layers.Default)
            Layer = Layers.Interface;
        return Placement = new Placement(this);
    }

    /// <summary>Marks the object's canvas for repainting.</summary>
    internal void Repaint()
    {
        for (var item = this; item != null; item = item.Parent)
        {
            if (item.Placement?.Canvas is { } canvas)
            {
                canvas.NeedsPaint = true;
                return;
            }
        }
    }

    internal void PoseChanged(bool painted = false)
    {
        // Everything below is stale already, so the walk can end here. This also limits PoseMoved
        // to one call between reads.
        if (_worldIsStale)
            return;
        _worldIsStale = true;
        PoseMoved?.Invoke();
        // An ancestor's repaint request covers its descendants, except one with a canvas of its
        // own, which must be asked separately.
        if (Placement != null && (!painted || Placement.Canvas != null))
        {
            Placement.Repaint();
            painted = true;
        }
        foreach (var child in _children)
            child.PoseChanged(painted);
    }

    /// <summary>Called when siblings or children were reordered, activated or deactivated.</summary>
    private void OrderChanged()
    {
        Placement?.ChildrenChanged();
        Parent?.Placement?.ChildrenChanged();
    }
}
