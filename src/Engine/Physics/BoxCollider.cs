namespace Duskroll.Engine.Physics;

public sealed class BoxCollider : Collider
{
    private Vector3 _size = Vector3.One;

    public Vector3 Size
    {
        get => _size;
        set
        {
            _size = value;
            ShapeChanged();
        }
    }

    internal override void BuildShapes(Vector3 scale) =>
        Shapes.Add(new ColliderShape(this, Size * scale / 2, 0) { Offset = Center * scale });
}
