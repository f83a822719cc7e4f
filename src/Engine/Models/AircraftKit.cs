/*
 * Assembles a transport with two engines, and a separate three-bladed propeller, from lathed,
 * lofted and box shapes. At and Paint set the place and colour for the shapes that follow, so the
 * order of calls matters.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Builds aircraft meshes; the nose points along z.</summary>
internal static class AircraftKit
{
    private static readonly Color _glass = new(0x2A3440);
    private static readonly Color _iron = new(0x34302C);

    /// <summary>Positions of a transport's propellers.</summary>
    public static readonly Vector3[] Hubs = [new(-3.6f, 0.15f, 3.1f), new(3.6f, 0.15f, 3.1f)];

    public static MeshBuilder MakeTransport(Color paint, bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.02f };
        var belly = MeshBuilder.Scale(paint, 0.8f);
        // Points are radius and position along z, from the tail at -8.4 to the nose at 6.9; zero
        // radius closes both ends.
        mesh.Paint(paint).Lathe(
            [
                new(0, -8.4f), new(0.3f, -8.2f), new(0.75f, -5), new(1.15f, -1.5f), new(1.2f, 3), new(1.05f, 5), new(0.6f, 6.4f),
                new(0, 6.9f),
            ],
            14);
        mesh.At(0, 0.75f, 4.9f).Paint(_glass).Box(1.2f, 0.55f, 1.1f, 0.12f);
        mesh.Paint(belly);
        // Lofts run along y, here to a negative end, so a turn of about 90 degrees times side
        // sends the tip outwards. The wing's extra 4 degrees lift its tip by about 0.7 over 10.2.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The wings taper and rise outwards.
            mesh.At(new(side * 0.6f, -0.1f, 1.4f), new(0, 0, side * 94)).Add(
                Solid.Loft(Solid.Rectangle(0.42f, 3.2f), 0, Solid.Rectangle(0.14f, 1.5f), -10.2f), 0.02f);
            mesh.At(new(side * 0.2f, 0.2f, -7.2f), new(0, 0, side * 90)).Add(
                Solid.Loft(Solid.Rectangle(0.2f, 1.7f), 0, Solid.Rectangle(0.1f, 0.9f), -3.6f), 0.02f);
        }
        mesh.At(0, 0.2f, -7.3f).Paint(paint).Add(Solid.Loft(Solid.Rectangle(0.2f, 2.1f), 0, Solid.Rectangle(0.1f, 1), 2.6f), 0.02f);
        foreach (var hub in Hubs)
        {
            // The engine body ends 0.2 behind the hub, exactly where the spinner begins.
            mesh.At(hub - new Vector3(0, 0, 1.5f), default).Paint(paint).Lathe(
                [new(0, -1.6f), new(0.35f, -1.2f), new(0.62f, 0.4f), new(0.55f, 1.25f), new(0, 1.3f)], 10);
            mesh.At(hub, default).Paint(_iron).Lathe([new(0.2f, -0.2f), new(0.16f, 0.1f), new(0, 0.35f)], 8);
        }
        return mesh;
    }

    public static MeshBuilder MakePropeller(bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0 };
        // Each blade's centre lies 0.85 out, half its length of 1.7, so the blades meet on the
        // axis.
        for (var blade = 0; blade < 3; blade++)
            mesh.At(Maths.Euler(0, 0, blade * 120).Rotate(new(0, 0.85f, 0)), new(0, 0, blade * 120)).Paint(_iron).Box(0.2f, 1.7f, 0.05f);
        return mesh;
    }
}
