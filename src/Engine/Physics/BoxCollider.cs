/*
 * Forms one box shape from half the scaled size, because ColliderShape measures its core from the
 * centre.
 */
namespace Duskroll.Engine.Physics;

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set => SetShape(ref field, value); } = Vector3.One;

    internal override void BuildShapes(Vector3 scale) =>
        Shapes.Add(new ColliderShape(this, Size * scale / 2, 0) { Offset = Center * scale });
}
