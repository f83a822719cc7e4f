/*
 * Assembles two round models mainly from lathed profiles. MakeWheel lays a plate into a toothed
 * rim and places domes and bolts on it by angle, while MakeCoin covers a rimmed disc with darker
 * faces and stars. Each call fills its own MeshBuilder, whose Place and colour carry over between
 * steps.
 */
namespace Duskroll.Engine.Models;

/// <summary>Builds the prize wheel, which is a tank's drive wheel, and the season's coin. Both face along z.</summary>
internal static class LuckKit
{
    private const int Teeth = 30;
    private const int Sides = 72;

    private static readonly Color _steel = new(0x868E96);
    private static readonly Color _plate = new(0x4B5157);
    private static readonly Color _bolt = new(0xADB4BA);

    /// <summary>Colours of the openings, in turn.</summary>
    private static readonly Color[] _openings = [new(0xF7D03E), new(0xC4CCD0), new(0x30A0E0), new(0xE5484D), new(0x7BC043), new(0xF2A33A)];

    /// <summary>Two metres across without its teeth, with room for eight prizes around the hub.</summary>
    public static MeshBuilder MakeWheel(bool coarse)
    {
        var mesh = new MeshBuilder
        {
            Coarse = coarse, Bevel = 0.012f,
            Shade = static (place, normal) => (normal.Y * 0.16f) + Maths.Lerp(0.82f, 1.08f, (place.Y + 1) / 2),
        };
        mesh.At(0, 0, 0).Paint(_steel).Lathe(
            [new(0, -0.12f), new(1, -0.12f), new(1, 0.02f), new(0.98f, 0.06f), new(0.9f, 0.06f), new(0.87f, 0)], Sides);
        // Closes the rim's opening at z 0, where the steel profile ends; a separate lathe allows
        // another colour.
        mesh.Paint(_plate).Lathe([new(0.87f, 0), new(0, 0)], Sides);
        for (var i = 0; i < Teeth; i++)
        {
            // Teeth stand 12 degrees apart. The roll points each one's y axis away from the hub,
            // and its foot at 1.03 - 0.05 = 0.98 sinks into the rim of radius 1.
            var turn = i * 360f / Teeth;
            mesh.At(On(turn, 1.03f, -0.04f), new(0, 0, -turn)).Paint(_steel).Add(Solid.Extrude(
                [new(-0.06f, -0.05f), new(-0.06f, 0.045f), new(0.06f, 0.045f), new(0.06f, -0.05f)],
                static point => point.Y > 0 ? 0.032f : 0.05f), 0.01f);
        }
        for (var i = 0; i < 8; i++)
        {
            // Eight openings share six colours, so the last two repeat the first two.
            mesh.At(On(i * 45, 0.62f, 0.01f), default).Paint(_openings[i % _openings.Length]).Lathe(
                [new(0.15f, 0), new(0.14f, 0.05f), new(0.06f, 0.09f), new(0, 0.095f)], 16);
            AddBolt(mesh, On((i * 45) + 22.5f, 0.77f, 0.01f), 0.036f);
            AddBolt(mesh, On((i * 45) + 22.5f, 0.42f, 0.01f), 0.024f);
        }
        return mesh;

        static Vector3 On(float turn, float far, float z)
        {
            // Angle 0 is at the top and 90 lies along +x.
            var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
            return new(sin * far, cos * far, z);
        }
    }

    /// <summary>One metre across, with a star on either side.</summary>
    public static MeshBuilder MakeCoin(Color metal, bool coarse)
    {
        var (mesh, dark) = (new MeshBuilder { Coarse = coarse, Bevel = 0.01f }, MeshBuilder.Scale(metal, 0.82f));
        mesh.At(0, 0, 0).Paint(metal).Lathe(
        [
            new(0, -0.035f), new(0.4f, -0.035f), new(0.42f, -0.06f), new(0.48f, -0.06f), new(0.5f, -0.045f), new(0.5f, 0.045f),
            new(0.48f, 0.06f), new(0.42f, 0.06f), new(0.4f, 0.035f), new(0, 0.035f),
        ], 56);
        // The discs lie 0.001 in front of the metal, so that the surfaces don't coincide. Point
        // order sets the side they face: inwards for +z, outwards for -z.
        mesh.Paint(dark).Lathe([new(0.4f, 0.036f), new(0, 0.036f)], 56).Lathe([new(0, -0.036f), new(0.4f, -0.036f)], 56);
        return SupplyKit.AddStar(mesh.Paint(new(0xFFC436)), Vector3.Zero, 0.3f, 0.11f);
    }

    /// <summary>
    /// Six sides give a hexagonal head; a coarse mesh reduces them to four.
    /// </summary>
    private static void AddBolt(MeshBuilder mesh, Vector3 place, float radius) =>
        mesh.At(place, new(0, 0, 12)).Paint(_bolt).Lathe(
            [new(radius, 0), new(radius, 0.03f), new(radius * 0.7f, 0.045f), new(0, 0.045f)], 6);
}
