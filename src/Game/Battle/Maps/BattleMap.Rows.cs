using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Maps;

// Things that stand end to end.
public sealed partial class BattleMap
{
    /// Metres between two neighbours that still count as none.
    private const float Joint = 0.3f;

    /// Neighbours of a row are one solid: whoever drives along them meets no joints.
    private static void JoinRow(List<SceneObject> things)
    {
        var rows = new List<(SceneObject Object, BoxCollider Box)>();
        foreach (var thing in things)
        {
            if (thing.Components.OfType<BoxCollider>().ToArray() is not [var box])
                continue;
            if (rows.Exists(row => Join(row.Object, row.Box, thing, box)))
                box.Enabled = false;
            else
                rows.Add((thing, box));
        }
    }

    /// Lengthens a box by its neighbour's, if that goes on where it ends.
    private static bool Join(SceneObject first, BoxCollider box, SceneObject second, BoxCollider other)
    {
        var isAlike = MathF.Abs(Maths.DeltaAngle(first.LocalAngles.Y, second.LocalAngles.Y)) < 0.1f
            && box.Size with { Z = 0 } == other.Size with { Z = 0 } && box.Center with { Z = 0 } == other.Center with { Z = 0 };
        var way = Vector3.Transform(second.LocalPosition - first.LocalPosition, Quaternion.Conjugate(first.LocalRotation));
        var (from, to) = (box.Center.Z - (box.Size.Z / 2), box.Center.Z + (box.Size.Z / 2));
        var (otherFrom, otherTo) = (way.Z + other.Center.Z - (other.Size.Z / 2), way.Z + other.Center.Z + (other.Size.Z / 2));
        if (!isAlike || MathF.Abs(way.X) > 0.05f || otherFrom > to + Joint || otherTo < from - Joint)
            return false;
        (from, to) = (MathF.Min(from, otherFrom), MathF.Max(to, otherTo));
        box.Center = box.Center with { Z = (from + to) / 2 };
        box.Size = box.Size with { Z = to - from };
        return true;
    }
}
