namespace Duskroll.Engine.Physics;

/// A cylinder with round ends, standing along the object's y axis.
public sealed class CapsuleCollider : Collider
{
    private float _radius = 0.5f;
    private float _height = 2;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            ShapeChanged();
        }
    }

    /// The whole height, round ends included.
    public float Height
    {
        get => _height;
        set
        {
            _height = value;
            ShapeChanged();
        }
    }

    internal override void BuildShapes(Vector3 scale)
    {
        var radius = Radius * MathF.Max(scale.X, scale.Z);
        var half = MathF.Max(0, (Height * scale.Y / 2) - radius);
        Shapes.Add(new ColliderShape(this, new Vector3(0, half, 0), radius) { Offset = Center * scale });
    }
}
