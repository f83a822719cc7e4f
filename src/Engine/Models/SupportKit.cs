/*
 * Models the units of Support. Make returns a list of named parts: the fixed body comes first, and
 * each rotating part follows with its own mesh, built around its own origin and placed at its
 * pivot. The positions in Make therefore have to agree with the mounts modelled in the bodies.
 * Within a part, place and paint hold until they are set again. A kind that Make doesn't list is
 * built as a Seeker.
 */
namespace Duskroll.Engine.Models;

/// <summary>Builds the meshes of support units; rotating parts are separate meshes.</summary>
internal static class SupportKit
{
    private static readonly Color _paint = new(0x5E6A4A);
    private static readonly Color _shade = new(0x434C36);
    private static readonly Color _iron = new(0x24282C);
    private static readonly Color _glass = new(0x8FC4D8);
    private static readonly Color _mark = new(0xF2A33A);
    private static readonly Color _warning = new(0xE5484D);

    /// <summary>The unit's parts with their names and positions; the first one is the fixed body.</summary>
    public static (string Name, Vector3 Place, MeshBuilder Mesh)[] Make(Support kind, bool coarse) => kind switch
    {
        Support.Drone =>
        [
            ("Drone", default, MakeDrone(Begin(coarse))),
            .. from x in new[] { -0.62f, 0.62f }
                from z in new[] { -0.62f, 0.62f } select ("Rotor", new Vector3(x, 0.17f, z), MakeRotor(Begin(coarse), 0.42f, 2, 0.07f)),
        ],
        Support.Turret => [("Turret", default, MakeTripod(Begin(coarse))), ("Gun", new(0, 1.2f, 0), MakeGun(Begin(coarse)))],
        Support.Helicopter =>
        [
            ("Helicopter", default, MakeHelicopter(Begin(coarse))),
            ("Rotor", new(0, 1.62f, 0.3f), MakeRotor(Begin(coarse), 4.6f, 4, 0.32f)),
            ("Tail rotor", new(0.24f, 0.95f, -5.2f), MakeTailRotor(Begin(coarse))),
        ],
        Support.Bomber => [("Bomber", default, MakeBomber(Begin(coarse)))],
        Support.Scout => [("Scout", default, MakeScout(Begin(coarse))), ("Propeller", new(0, 0, -1.56f), Begin(coarse).Paint(_iron)
            .Box(1.1f, 0.1f, 0.03f, 0))],
        Support.Missile => [("Missile", default, MakeMissile(Begin(coarse)))],
        _ => [("Seeker", default, MakeSeeker(Begin(coarse)))],
    };

    /// <summary>
    /// Gives each part a fresh builder, so that no place, paint or geometry carries over from one
    /// part to another.
    /// </summary>
    private static MeshBuilder Begin(bool coarse) => new() { Coarse = coarse, Bevel = 0.03f };

    private static MeshBuilder MakeDrone(MeshBuilder mesh)
    {
        mesh.At(0, 0, 0).Paint(_paint).Box(0.52f, 0.24f, 0.72f, 0.07f);
        mesh.At(0, 0.1f, 0.16f).Paint(_shade).Box(0.34f, 0.1f, 0.3f, 0.03f);
        // The crossed arms reach 0.89 from the centre, just past the motors at 0.62 * 1.414 =
        // 0.88.
        foreach (var turn in (ReadOnlySpan<float>)[45, -45])
            mesh.At(default, new(0, turn, 0)).Paint(_iron).Box(0.1f, 0.07f, 1.78f, 0.02f);
        // The same grid as the rotors in Make, so change both together. The motors end at y =
        // 0.155, just below the rotors at 0.17. Those with z > 0 carry the bright colour and so
        // mark the front.
        foreach (var x in (ReadOnlySpan<float>)[-0.62f, 0.62f])
        {
            foreach (var z in (ReadOnlySpan<float>)[-0.62f, 0.62f])
                mesh.At(x, 0.07f, z).Paint(z > 0 ? _mark : _iron).Box(0.16f, 0.17f, 0.16f, 0.03f);
        }
        mesh.At(0, -0.19f, 0.2f).Paint(_iron).Box(0.17f, 0.17f, 0.3f, 0.03f);
        return mesh.At(new(0, -0.2f, 0.55f), default).Rod(0.05f, 0.56f);
    }

    /// <summary>
    /// Each blade is as long as the radius and centred half a radius out, so it runs from the hub
    /// to the tip. The 6 degrees about z pitch it around its own length.
    /// </summary>
    private static MeshBuilder MakeRotor(MeshBuilder mesh, float radius, int blades, float width)
    {
        for (var i = 0; i < blades; i++)
        {
            var angle = i * 360f / blades;
            // Placing takes degrees, whereas SinCos takes radians.
            var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
            mesh.At(new Vector3(sin, 0, cos) * (radius / 2), new(0, angle, 6)).Paint(_iron).Box(width, 0.03f, radius, 0.01f);
        }
        // The hub takes its colour from the last blade, so it relies on at least one blade.
        return mesh.At(0, 0, 0).Box(width * 1.2f, 0.1f, width * 1.2f, 0.02f);
    }

    private static MeshBuilder MakeTailRotor(MeshBuilder mesh)
    {
        // Two bars through the centre make four blades. They are thin along x and crossed about x,
        // so the disc faces sideways.
        foreach (var turn in (ReadOnlySpan<float>)[0, 90])
            mesh.At(default, new(turn, 0, 0)).Paint(_iron).Box(0.03f, 1.5f, 0.14f, 0.01f);
        return mesh;
    }

    private static MeshBuilder MakeTripod(MeshBuilder mesh)
    {
        // Each leg leans its top inwards: from a foot near radius 0.9, where the pad lies, to
        // radius 0.2 at y = 0.85, which is inside the head that starts at 0.79. The angle appears
        // twice, in radians for the position and in degrees for the turn.
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3);
            mesh.At(new(sin * 0.55f, 0.42f, cos * 0.55f), new(-38, i * 120, 0)).Paint(_iron).Box(0.14f, 1.1f, 0.14f, 0.02f);
            mesh.At(sin * 0.9f, 0.05f, cos * 0.9f).Paint(_shade).Box(0.36f, 0.1f, 0.36f, 0.03f);
        }
        return mesh.At(0, 0.92f, 0).Paint(_paint).Box(0.56f, 0.26f, 0.56f, 0.06f);
    }

    private static MeshBuilder MakeGun(MeshBuilder mesh)
    {
        // Make puts this part at y = 1.2, so the housing starts at 1.03 and overlaps the top of
        // the tripod's head at 1.05.
        mesh.At(0, 0.1f, -0.05f).Paint(_paint).Box(0.72f, 0.54f, 0.95f, 0.08f);
        mesh.At(0, 0.42f, -0.1f).Paint(_mark).Box(0.3f, 0.12f, 0.3f, 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f])
        {
            // The barrels run from z = 0.31, inside the housing that ends at 0.425, to 1.41, where
            // the muzzles enclose their ends.
            mesh.At(new(x, 0.14f, 0.86f), default).Paint(_iron).Rod(0.07f, 1.1f);
            mesh.At(new(x, 0.14f, 1.4f), default).Rod(0.1f, 0.16f);
            mesh.At(x * 2.4f, 0.05f, -0.1f).Paint(_shade).Box(0.2f, 0.36f, 0.56f, 0.04f);
        }
        return mesh;
    }

    private static MeshBuilder MakeHelicopter(MeshBuilder mesh)
    {
        // Profile points are radius and position along z. With the offset of -0.9 the hull reaches
        // from -2.4 to 2.4.
        mesh.At(new(0, 0, -0.9f), default).Paint(_paint).Lathe(
            [
                new(0, -1.5f), new(0.42f, -1.4f), new(0.86f, -0.4f), new(1, 0.7f), new(0.94f, 1.8f), new(0.66f, 2.7f), new(0.3f, 3.2f),
                new(0, 3.3f),
            ], 14);
        mesh.At(new(0, 0.22f, 1.55f), new(-18, 0, 0)).Paint(_glass).Box(1.36f, 0.7f, 1.1f, 0.2f);
        mesh.At(0, 1.1f, 0.1f).Paint(_shade).Box(0.7f, 0.56f, 1.8f, 0.14f);
        // The mast ends at y = 1.65 and carries the main rotor, which Make places at 1.62 with the
        // same z.
        mesh.At(0, 1.45f, 0.3f).Paint(_iron).Box(0.16f, 0.4f, 0.16f, 0.02f);
        mesh.At(new(0, 0.5f, -3.7f), new(-4, 0, 0)).Paint(_paint).Box(0.36f, 0.42f, 3.6f, 0.08f);
        // The tail rotor sits beside this fin, at x = 0.24 and the same z, so moving the fin means
        // moving that part in Make.
        mesh.At(new(0, 1.15f, -5.2f), new(-24, 0, 0)).Box(0.12f, 1.3f, 0.66f, 0.04f);
        mesh.At(0, 0.62f, -4.7f).Box(1.9f, 0.08f, 0.5f, 0.03f);
        // Here x is both side and distance: its sign mirrors the parts, and its multiples give
        // struts at 0.68, a tilt of 14.4 degrees and pods at 1.36.
        foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0.8f])
        {
            mesh.At(x, -1.2f, 0.3f).Paint(_iron).Box(0.1f, 0.1f, 3.4f, 0.03f);
            foreach (var z in (ReadOnlySpan<float>)[-0.5f, 1.1f])
                mesh.At(new(x * 0.85f, -0.95f, z), new(0, 0, x * -18)).Box(0.08f, 0.6f, 0.08f, 0.01f);
            mesh.At(x * 1.7f, -0.25f, 0.3f).Paint(_shade).Box(0.44f, 0.4f, 1.3f, 0.06f);
            mesh.At(x, -0.1f, 0.2f).Box(1, 0.1f, 0.5f, 0.02f);
            // The pod ends at z = 0.95, so the red plate from 0.94 to 1 covers its front without a
            // gap.
            mesh.At(x * 1.7f, -0.25f, 0.97f).Paint(_warning).Box(0.3f, 0.28f, 0.06f, 0.01f);
        }
        return mesh.At(new(0, -0.85f, 1.9f), default).Paint(_iron).Rod(0.08f, 1.2f);
    }

    private static MeshBuilder MakeBomber(MeshBuilder mesh)
    {
        mesh.At(default, default).Paint(_paint).Lathe(
            [new(0, -8), new(0.3f, -7.8f), new(0.85f, -4), new(1.15f, -1), new(1.15f, 3), new(0.95f, 5.4f), new(0.5f, 7), new(0, 7.5f)],
            14);
        mesh.At(0, 0.8f, 4.6f).Paint(_glass).Box(0.9f, 0.6f, 1.6f, 0.2f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The wing spans 9 and is centred at 5, so its root lies inside the fuselage. Yaw and
            // roll change sign with the side to keep both wings symmetrical; the roll lifts the
            // tip to about 0.34, the height of the coloured mark.
            mesh.At(new(side * 5, 0.1f, 0.2f), new(0, side * -8, side * 3)).Paint(_paint).Box(9, 0.24f, 2.4f, 0.08f);
            mesh.At(side * 9.2f, 0.34f, -0.5f).Paint(_mark).Box(0.9f, 0.2f, 1.7f, 0.05f);
            mesh.At(side * 2, 0.3f, -6.8f).Paint(_shade).Box(3.4f, 0.16f, 1.3f, 0.05f);
            foreach (var x in (ReadOnlySpan<float>)[3.2f, 6])
            {
                mesh.At(new(side * x, 0, 1.3f), default).Paint(_shade).Lathe(
                    [new(0, -1.5f), new(0.42f, -1), new(0.52f, 0.6f), new(0.2f, 1.1f), new(0, 1.15f)], 10);
                // Two crossed bars stand for a propeller just behind the nose of the engine. They
                // belong to the body's mesh, so they can't turn separately.
                mesh.At(side * x, 0, 2.4f).Paint(_iron).Box(0.12f, 2.2f, 0.05f, 0.01f);
                mesh.At(side * x, 0, 2.4f).Box(2.2f, 0.12f, 0.05f, 0.01f);
            }
        }
        return mesh.At(new(0, 1.7f, -6.8f), new(-18, 0, 0)).Paint(_shade).Box(0.18f, 2.6f, 1.5f, 0.05f);
    }

    private static MeshBuilder MakeMissile(MeshBuilder mesh)
    {
        mesh.At(default, default).Paint(new(0xD9DCDA)).Lathe([new(0, -1.6f), new(0.2f, -1.6f), new(0.24f, -1.2f), new(0.24f, 0.9f)], 10);
        // Uses the place set for the body and begins at its last point, (0.24, 0.9), so the joint
        // is closed.
        mesh.Paint(_warning).Lathe([new(0.24f, 0.9f), new(0.2f, 1.25f), new(0.1f, 1.6f), new(0, 1.75f)], 10);
        // Each plate passes through the body and shows on both sides, so two of them make four
        // fins.
        foreach (var turn in (ReadOnlySpan<float>)[0, 90])
            mesh.At(new(0, 0, -1.3f), new(0, 0, turn)).Paint(_iron).Box(1.1f, 0.04f, 0.5f, 0.01f);
        return mesh;
    }

    private static MeshBuilder MakeSeeker(MeshBuilder mesh)
    {
        // The tracks are 0.54 high and centred at 0.27, which puts the origin on the ground.
        foreach (var x in (ReadOnlySpan<float>)[-0.52f, 0.52f])
            mesh.At(x, 0.27f, 0).Paint(_iron).Box(0.3f, 0.54f, 1.7f, 0.2f);
        mesh.At(0, 0.44f, 0).Paint(_paint).Box(0.8f, 0.4f, 1.4f, 0.07f);
        mesh.At(new(0, 0.86f, -0.1f), new(0, 90, 0)).Paint(_warning).Rod(0.32f, 0.9f, 12);
        // The bands share the drum's axis, turned from z to x, and are 0.02 larger in radius so
        // that they show around it.
        foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f])
            mesh.At(new(x, 0.86f, -0.1f), new(0, 90, 0)).Paint(_iron).Rod(0.34f, 0.1f, 12);
        mesh.At(0, 0.78f, 0.5f).Paint(_mark).Box(0.16f, 0.24f, 0.16f, 0.04f);
        return mesh.At(0.3f, 1.05f, -0.56f).Paint(_iron).Box(0.03f, 0.8f, 0.03f, 0);
    }

    private static MeshBuilder MakeScout(MeshBuilder mesh)
    {
        Color white = new(0xC9CDC8);
        // The hull ends at z = -1.5, just ahead of the propeller that Make places at -1.56.
        mesh.At(0, 0, 0).Paint(white).Lathe(
            [new(0, -1.5f), new(0.12f, -1.44f), new(0.2f, -0.7f), new(0.28f, 0.3f), new(0.27f, 0.9f), new(0.18f, 1.35f), new(0, 1.55f)],
            12);
        mesh.At(0, 0.17f, 0.1f).Box(5, 0.07f, 0.52f, 0.02f);
        mesh.At(0, -0.27f, 0.9f).Paint(_iron).Lathe(
            [new(0, -0.17f), new(0.12f, -0.12f), new(0.17f, 0), new(0.12f, 0.12f), new(0, 0.17f)], 10);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The panels roll in opposite directions to form a V. Half a panel covers 0.475 * cos
            // 38° = 0.37 sideways, so from x = 0.36 the inner ends meet at the middle of the hull.
            mesh.At(new(side * 0.36f, 0.3f, -1.25f), new(0, 0, side * 38)).Paint(white).Box(0.95f, 0.05f, 0.38f, 0.02f);
            mesh.At(side * 2.42f, 0.17f, 0.1f).Paint(_mark).Box(0.4f, 0.08f, 0.54f, 0.02f);
        }
        return mesh;
    }
}
