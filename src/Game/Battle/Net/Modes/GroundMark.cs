/*
 * Builds two meshes once, in the constructor, from one walk round the circle: flat dashes just
 * above the ground and an upright curtain along their outer edge. The radius is fixed from then
 * on; only Color can change, and it tints both materials together.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.Net.Modes;

/// <summary>A dashed ring on the ground with a low curtain of light; marks an area.</summary>
internal sealed class GroundMark : Component
{
    private const int Pieces = 64;
    private const float Width = 0.45f;
    private const float CurtainHeight = 2.4f;

    private readonly Material _paint = new(Shader.Solid, "Mark");
    private readonly Material _light = new(Shader.Glow, "Curtain");

    public GroundMark(float radius)
    {
        _paint.SetFloat("_RimIntensity", 0);
        var ring = new MeshBuilder { Bevel = 0 };
        var curtain = new MeshBuilder { Bevel = 0 };
        // Runs one step past the last piece: i = 64 repeats the position of i = 0, which closes
        // the circle.
        for (var i = 0; i <= Pieces; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Pieces);
            var way = new Vector3(sin, 0, cos);
            var inner = ring.AddVertex((way * (radius - Width)) with { Y = 0.05f }, Vector3.UnitY);
            var outer = ring.AddVertex((way * radius) with { Y = 0.05f }, Vector3.UnitY);
            var below = curtain.Paint(Color.White.Fade(0.28f)).AddVertex(way * radius, way);
            var above = curtain.Paint(Color.White.Fade(0)).AddVertex((way * radius) with { Y = CurtainHeight }, way);
            // Draws both faces, so that the curtain shows from inside and outside. At i = 0 there
            // is no earlier pair to join.
            for (var side = -1; side <= 1 && i > 0; side += 2)
            {
                curtain.AddTriangle(below - 2, above - 2, above, way * side);
                curtain.AddTriangle(below - 2, above, below, way * side);
            }
            // Gaps between the dashes.
            if (i % 4 == 0)
                continue;
            // Each step adds two vertices, so "- 2" is the same edge one step back; the skip above
            // also covers i = 0.
            ring.AddTriangle(inner - 2, outer - 2, outer, Vector3.UnitY);
            ring.AddTriangle(inner - 2, outer, inner, Vector3.UnitY);
        }
        Object.Add(new MeshRenderer(ring.ToMesh("Mark"), _paint) { CastsShadow = false });
        Object.Add(new MeshRenderer(curtain.ToMesh("Curtain"), _light) { CastsShadow = false });
    }

    public Color Color
    {
        get => _paint.Color;
        set => _paint.Color = _light.Color = value;
    }
}
