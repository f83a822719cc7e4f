namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    private void AddBlocks(MeshBuilder builder, bool ofTurret)
    {
        foreach (var block in _design.Blocks.Where(block => block.Turns == ofTurret))
        {
            var (place, size, roof, turn) = (block.Place, block.Size, block.Roof, block.Turn);
            var foot = block.Sides == 4 ? Solid.Rectangle(size[0], size[2]) : Solid.Ring(block.Sides, size[0], size[2]);
            Vector2[] top = [.. foot.Select(p => new Vector2(p.X * roof[0], (p.Y * roof[1]) + roof[2]))];
            builder.Paint(Color.TryParse(block.Paint, out var paint) ? paint : _paint);
            foreach (var side in block.IsPair ? (int[])[-1, 1] : [1])
                builder.At(new Vector3(side * place[0], place[1], place[2]), new Vector3(turn[0], side * turn[1], side * turn[2]))
                    .Add(Solid.Loft(foot, 0, top, size[1]), 0.02f);
        }
        builder.Paint(_paint);
    }
}
