/*
 * Adds one sphere to the collider's shapes, sized by its radius and the object's scale.
 */
namespace Duskroll.Engine.Physics;

public sealed class SphereCollider : Collider
{
    public float Radius { get; set => SetShape(ref field, value); } = 0.5f;

    /// <summary>
    /// The largest axis counts, so radius 0.5 at scale (1, 3, 2) becomes 1.5.
    /// </summary>
    internal override void BuildShapes(Vector3 scale) =>
        Shapes.Add(
            new ColliderShape(this, Vector3.Zero, Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z))) { Offset = Center * scale });
}
