/*
 * Turns the design's blocks into meshes, split into three groups: spinning ones for the fan, lit
 * ones for the lamps, and the rest, which join the hull's or the turret's mesh. One shared method
 * builds them all and takes a filter for the group; blocks that only name a fitting are skipped
 * there. The fan's mesh is built around its hub, so the object that shows it has to stand at Hub.
 */
using Duskroll.Engine.Drawing;
using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    /// <summary>Length of the shortest side from which bevels are visible, in metres.</summary>
    private const float SmallestBevelled = 0.3f;

    /// <summary>Middle of the fan, from the ground below the tank.</summary>
    public Vector3 Hub => AddBlocks(Start(0), static block => block.Spins, default).ToMesh("Fan").Bounds.Center;

    public bool HasFan => _design.Blocks.Exists(static block => block.Spins);

    public bool HasLamps(bool ofTurret) => _design.Blocks.Exists(block => block.IsLit && block.Turns == ofTurret);

    public MeshBuilder MakeLamps(bool ofTurret)
    {
        var builder = Start(0);
        // Has to happen before the blocks are added, so that the lamps are built without the
        // builder's shade.
        builder.Shade = null;
        return AddBlocks(builder, block => block.IsLit && block.Turns == ofTurret, default);
    }

    /// <summary>
    /// Subtracting the hub puts the fan's middle at the mesh's origin, so it turns on the spot.
    /// Each read of Hub builds a whole mesh to measure it.
    /// </summary>
    public MeshBuilder MakeFan() => AddBlocks(Start(0), static block => block.Spins, Hub);

    /// <summary>
    /// Leaves out lit and spinning blocks, which would otherwise be drawn twice.
    /// </summary>
    private void AddBlocks(MeshBuilder builder, bool ofTurret) =>
        AddBlocks(builder, block => block.Turns == ofTurret && block is { IsLit: false, Spins: false }, default);

    private MeshBuilder AddBlocks(MeshBuilder builder, Func<Block, bool> takes, Vector3 origin)
    {
        foreach (var block in _design.Blocks.Where(block => block.Fitting == null && takes(block)))
        {
            var (place, size, roof, turn) = (block.Place, block.Size, block.Roof, block.Turn);
            var bevel = block.Bevel ?? (size.Min() < SmallestBevelled ? 0 : 0.02f);
            builder.Paint(PaintOf(block));
            foreach (var side in block.IsPair ? (int[])[-1, 1] : [1])
            {
                var foot = FootOf(block, side);
                Vector2[] top = [.. foot.Select(p => new Vector2(p.X * roof[0], (p.Y * roof[1]) + roof[2]))];
                // Mirroring flips x and the rotations about y and z, while the rotation about x
                // stays the same on both sides.
                builder.At(new Vector3(side * place[0], place[1], place[2]) - origin, new Vector3(turn[0], side * turn[1], side * turn[2]));
                if (block.IsCast)
                    builder.Dome(foot, top, size[1]);
                else
                    builder.Add(Solid.Loft(foot, 0, top, size[1]), bevel);
            }
        }
        return builder.Paint(Paint);
    }

    /// <summary>
    /// An outline wins over the number of sides, and only it needs mirroring by hand.
    /// </summary>
    private static Vector2[] FootOf(Block block, int side)
    {
        var (width, length) = (block.Size[0], block.Size[2]);
        return block.Outline != null ? [.. block.Outline.Select(p => new Vector2(side * p[0] * width, p[1] * length))]
            : block.Sides != 4 ? Solid.Ring(block.Sides, width, length)
            : block.IsCast ? Solid.RoundRectangle(width, length)
            : Solid.Rectangle(width, length);
    }

    /// <summary>
    /// Missing or unreadable colours fall back to the tank's paint.
    /// </summary>
    private Color PaintOf(Block block) =>
        block.Paint == "Trim" ? _trim : Color.TryParse(block.Paint, out var paint) ? paint.Fade(Unpainted) : Paint;
}
