namespace Duskroll.Engine.Physics;

/// <summary>Several boxes that form one collider, like the pieces of a fence: sliding from one to the next reports no new
/// contact.</summary>
public sealed class BlocksCollider : Collider
{
    private readonly List<(Vector3 Center, Vector3 Size, Quaternion Turn)> _blocks = [];

    /// <summary>Adds a box, in the object's local space.</summary>
    public void Add(Vector3 center, Vector3 size, Quaternion turn)
    {
        _blocks.Add((center, size, turn));
        ShapeChanged();
    }

    internal override void BuildShapes(Vector3 scale)
    {
        foreach (var (center, size, turn) in _blocks)
            Shapes.Add(new ColliderShape(this, size * scale / 2, 0) { Offset = (center + Center) * scale, OwnTurn = turn });
    }
}
