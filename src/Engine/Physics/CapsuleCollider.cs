namespace Duskroll.Engine.Physics;

/// <summary>A capsule along the object's y axis.</summary>
[Unused]
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set => SetShape(ref field, value); } = 0.5f;

    /// <summary>Total height, including the round ends.</summary>
    public float Height { get; set => SetShape(ref field, value); } = 2;

    internal override void BuildShapes(Vector3 scale)
    {
        var radius = Radius * MathF.Max(scale.X, scale.Z);
        var half = MathF.Max(0, (Height * scale.Y / 2) - radius);
        Shapes.Add(new ColliderShape(this, new Vector3(0, half, 0), radius) { Offset = Center * scale });
    }
}
