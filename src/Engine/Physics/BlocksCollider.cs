namespace Duskroll.Engine.Physics;

/// <summary>Boxes that are one solid, like the pieces of a fence: whoever slides along it from one to the next meets nothing new.</summary>
public sealed class BlocksCollider : Collider
{
    private readonly List<(Vector3 Center, Vector3 Size, Quaternion Turn)> _blocks = [];

    /// <summary>Adds a box, told in the object's own space.</summary>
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
