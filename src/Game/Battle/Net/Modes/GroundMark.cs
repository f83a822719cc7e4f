using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.Net.Modes;

/// A ring on the ground around what is fought for.
internal sealed class GroundMark : Component
{
    private const int Pieces = 64;
    private const float Width = 0.45f;

    private readonly Material _paint = new(Shader.Solid, "Mark");

    public GroundMark(float radius)
    {
        _paint.SetFloat("_RimIntensity", 0);
        var ring = new MeshBuilder { Bevel = 0 };
        for (var i = 0; i <= Pieces; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Pieces);
            var way = new Vector3(sin, 0, cos);
            var inner = ring.AddVertex((way * (radius - Width)) with { Y = 0.05f }, Vector3.UnitY);
            var outer = ring.AddVertex((way * radius) with { Y = 0.05f }, Vector3.UnitY);
            // Dashes: the ground stays to be seen.
            if (i % 4 == 0)
                continue;
            ring.AddTriangle(inner - 2, outer - 2, outer, Vector3.UnitY);
            ring.AddTriangle(inner - 2, outer, inner, Vector3.UnitY);
        }
        Object.Add(new MeshRenderer(ring.ToMesh("Mark"), _paint) { CastsShadow = false });
    }

    public Color Color
    {
        get => _paint.Color;
        set => _paint.Color = value;
    }
}
