namespace Duskroll.Engine.Physics;

public sealed class SphereCollider : Collider
{
    private float _radius = 0.5f;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            ShapeChanged();
        }
    }

    internal override void BuildShapes(Vector3 scale) =>
        Shapes.Add(new ColliderShape(this, Vector3.Zero, Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z))) { Offset = Center * scale });
}
