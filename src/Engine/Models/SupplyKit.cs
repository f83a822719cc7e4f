/*
 * Models the items of Supply out of boxes, lathed profiles and solids. Make creates one mesh
 * builder and passes it to the maker for the kind, which adds its parts and returns the same
 * builder. Place and paint stay in force on the builder until they are set again, so the order of
 * calls decides where a part lands and which colour it has. AddStar and MakeRounds can also be
 * called directly.
 */
namespace Duskroll.Engine.Models;

/// <summary>Builds the meshes of items: large and simple, to be recognised from afar.</summary>
internal static class SupplyKit
{
    private static readonly Color _iron = new(0x2A2E33);
    private static readonly Color _brass = new(0xC9963A);
    /// <summary>
    /// Angles in degrees. Lathe and Rod build along z, and this turn sends z up to y.
    /// </summary>
    private static readonly Vector3 _upright = new(-90, 0, 0);

    public static MeshBuilder Make(Supply kind, bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.03f };
        // AddStar sets no colour, so the star is painted beforehand. Its centre at 0.95 with
        // radius 0.92 leaves the lower tips about 0.2 above the ground.
        return kind switch
        {
            Supply.Toolbox => MakeToolbox(mesh),
            Supply.Shell => AddShell(mesh, Vector3.Zero, 1, new(0xD8402C)),
            Supply.Shells => MakeShells(mesh),
            Supply.Star => AddStar(mesh.Paint(new(0xFFD24A)), new(0, 0.95f, 0), 0.92f, 0.3f),
            Supply.Bars => MakeBars(mesh),
            _ => MakeParachute(mesh),
        };
    }

    /// <summary>A five-pointed star that faces along z, on both sides.</summary>
    public static MeshBuilder AddStar(MeshBuilder mesh, Vector3 middle, float radius, float thickness)
    {
        // A whole star isn't convex, while Extrude orders its faces for convex solids. Five convex
        // kites are joined instead, each sharing its two notches with its neighbours.
        for (var i = 0; i < 5; i++)
        {
            Span<Vector2> point = [new(0, 0), At(i - 0.5f, 0.4f * radius), At(i, radius), At(i + 0.5f, 0.4f * radius)];
            // Extrude gives thickness along x; the quarter turn about y brings it to z, the way
            // the star faces.
            mesh.At(middle, new(0, 90, 0)).Add(Solid.Extrude(point, thickness), 0);
        }
        return mesh;

        static Vector2 At(float place, float far)
        {
            // Places count fifths of a turn from the top: 0 is straight up, 1 is 72 degrees on,
            // and halves are the notches.
            var (sin, cos) = MathF.SinCos(place * MathF.Tau / 5);
            return new(sin * far, cos * far);
        }
    }

    private static MeshBuilder MakeToolbox(MeshBuilder mesh)
    {
        Color paint = new(0xE6E2D2), sign = new(0x4FAE3C);
        mesh.At(0, 0.42f, 0).Paint(paint).Box(1.6f, 0.84f, 0.9f, 0.07f);
        mesh.At(0, 0.9f, 0).Box(1.66f, 0.2f, 0.96f, 0.06f);
        // Its width of 1.63 lies between the 1.6 of the body and the 1.66 of the lid, so the strip
        // shows against the body.
        mesh.At(0, 0.79f, 0).Paint(_iron).Box(1.63f, 0.05f, 0.93f, 0);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.At(side * 0.5f, 0.8f, 0).Paint(_iron).Box(0.14f, 0.2f, 1.02f, 0.02f);
            mesh.At(side * 0.3f, 1.08f, 0).Box(0.07f, 0.2f, 0.07f, 0.01f);
            // The body ends at z = 0.45 and the sign reaches from 0.44 to 0.48, so it is rooted in
            // the wall and stands out by 0.03.
            mesh.At(0, 0.42f, side * 0.46f).Paint(sign).Box(0.5f, 0.16f, 0.04f, 0.01f);
            mesh.At(0, 0.42f, side * 0.46f).Box(0.16f, 0.5f, 0.04f, 0.01f);
        }
        // The loop ends with the sign's colour, so iron must be set again. The length of 0.67
        // spans both posts: 2 * 0.3 + 0.07.
        return mesh.At(0, 1.17f, 0).Paint(_iron).Box(0.67f, 0.08f, 0.09f, 0.02f);
    }

    private static MeshBuilder MakeShells(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.52f, 0, 0.52f])
            AddShell(mesh, new(x, 0, 0), 0.72f, new(0xF2A33A));
        // The row of shells is 2 * (0.52 + 0.72 * 0.37) = 1.57 wide, so bands of 1.62 enclose it.
        foreach (var y in (ReadOnlySpan<float>)[0.25f, 0.6f])
            mesh.At(0, y, 0).Paint(_iron).Box(1.62f, 0.1f, 0.6f, 0.03f);
        return mesh;
    }

    /// <summary>Three upright shells and one that lies in front of them.</summary>
    public static MeshBuilder MakeRounds(Color tip, bool coarse)
    {
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.03f };
        foreach (var x in (ReadOnlySpan<float>)[-0.86f, 0, 0.86f])
            AddShell(mesh, new(x, 0, x == 0 ? -0.12f : 0), 1, tip);
        // The foot is raised by 0.37, the radius of the base, so the shell rests on the ground. It
        // is 1.96 long and starts at x = -0.98, which centres it in front of the others.
        return AddShell(mesh, new(-0.98f, 0.37f, 0.86f), 1, tip, new Vector3(0, 84, 0));
    }

    private static MeshBuilder AddShell(MeshBuilder mesh, Vector3 foot, float size, Color tip, Vector3? way = null)
    {
        // Set once for the three profiles below, which don't move the builder.
        mesh.At(foot, way ?? _upright);
        // Profile points are radius and distance from the foot. Each profile starts where the
        // previous one ends, at (0.29, 1.1) and (0.29, 1.25), so no gap opens between the colours.
        Turn(
            _brass,
            [new(0, 0), new(0.37f, 0), new(0.37f, 0.07f), new(0.31f, 0.11f), new(0.34f, 0.16f), new(0.34f, 1.02f), new(0.29f, 1.1f)]);
        Turn(_iron, [new(0.29f, 1.1f), new(0.31f, 1.13f), new(0.31f, 1.22f), new(0.29f, 1.25f)]);
        Turn(tip, [new(0.29f, 1.25f), new(0.285f, 1.42f), new(0.24f, 1.64f), new(0.16f, 1.82f), new(0.06f, 1.95f), new(0, 1.96f)]);
        return mesh;

        void Turn(Color paint, ReadOnlySpan<Vector2> profile)
        {
            Span<Vector2> sized = stackalloc Vector2[profile.Length];
            for (var i = 0; i < profile.Length; i++)
                sized[i] = size * profile[i];
            mesh.Paint(paint).Lathe(sized, 14);
        }
    }

    private static MeshBuilder MakeBars(MeshBuilder mesh)
    {
        mesh.Paint(new(0xF7C23A));
        // The upper bar starts at 0.37, just above the 0.35 of the lower ones, and its foot of
        // 0.72 reaches over the inner edges of both.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-0.4f, 0), (0.4f, 0), (0, 0.37f)])
            mesh.At(x, y, 0).Add(Solid.Loft(Solid.Rectangle(0.72f, 1.5f), 0, Solid.Rectangle(0.5f, 1.26f), 0.35f), 0.03f);
        return mesh;
    }

    /// <summary>A canopy of two-coloured stripes, visible from both sides.</summary>
    private static MeshBuilder MakeParachute(MeshBuilder mesh)
    {
        const int Gores = 12;
        const float Radius = 2.7f, Rim = 3.4f, Height = 1.7f;
        mesh.At(Vector3.Zero, _upright).Paint(new(0xF0E6CC));
        var outside = new Vector2[6];
        for (var i = 0; i < outside.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 / (outside.Length - 1));
            outside[i] = new(Radius * cos, Rim + (Height * sin));
        }
        // The cosine of a rounded quarter turn isn't exactly zero; this closes the canopy at its
        // top.
        outside[^1].X = 0;
        // Reversing the profile makes the second surface face inwards, at 0.6 of the brightness.
        mesh.Lathe(outside, Gores, Stripe).Lathe([.. outside.Reverse()], Gores, (_, side) => 0.6f * Stripe(0, side));
        mesh.Paint(new(0x6B655B));
        for (var i = 0; i < Gores; i += 2)
        {
            // The lines start at (0, 1, 0) and end on the rim at every second gore. The minus sign
            // follows the canopy's turn, which sends y to -z.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Gores);
            var line = new Vector3(cos * Radius, Rim - 1, -sin * Radius);
            // The rod is centred on its place, hence half the line, raised to the starting point
            // at y = 1.
            mesh.Place = Matrix4x4.CreateFromQuaternion(Maths.LookRotation(line)) * Matrix4x4.CreateTranslation((line / 2) + Vector3.UnitY);
            mesh.Rod(0.02f, line.Length(), 3);
        }
        return mesh;

        // The stripes alternate all the way round only while the number of gores is even.
        static float Stripe(int ring, int side) => side % 2 == 0 ? 1 : 0.55f;
    }
}
