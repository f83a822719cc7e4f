/*
 * Models birds, their spread wings, a scarecrow and a ring of mud out of simple solids. Each
 * public builder starts a new mesh and adds parts one by one; At and Paint apply to the parts that
 * follow, so a part without its own Paint takes the previous colour. Birds get their colours from
 * LookOf and most of their rounded parts from Round. The scarecrow and the mud use fixed seeds, so
 * they come out the same each time for the same arguments.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Builds farm meshes: birds about a metre long that face along z, a scarecrow, and the mud around a stuck vehicle.</summary>
internal static class FarmKit
{
    private static readonly Color _straw = new(0xD9B45C);
    private static readonly Color _sack = new(0xD2BC94);
    private static readonly Color _coat = new(0x6E2A22);
    private static readonly Color _wood = new(0x5F4A38);
    private static readonly Color _dark = new(0x201A17);
    /// <summary>
    /// Turns the z axis, along which lathes and rods run, to point up.
    /// </summary>
    private static readonly Vector3 _upright = new(-90, 0, 0);

    /// <summary>Where the right wing joins the body.</summary>
    public static Vector3 Shoulder => new(0.15f, 0.2f, 0.04f);

    /// <summary>Position of a scarecrow's helmet.</summary>
    public static Vector3 Crown => new(0, 3.62f, 0);

    public static MeshBuilder MakeBird(Bird kind, bool coarse)
    {
        var look = LookOf(kind);
        // Shade darkens towards the ground, from 1.05 at height 0.5 to 0.75 at 0, and takes
        // another 15% off faces that point down.
        var mesh = new MeshBuilder
        {
            Coarse = coarse, Bevel = 0.01f,
            Shade = static (place, normal) => Maths.Lerp(0.75f, 1.05f, place.Y / 0.5f) * (normal.Y < -0.5f ? 0.85f : 1),
        };
        // The body floats low, with the tail up.
        mesh.At(new(0, 0.14f, 0), new(-6, 0, 0)).Paint(look.Back).Lathe(Round(0.2f, 0.36f), 18);
        // At its middle the breast is 0.185 in radius and the body only about 0.18, so the breast
        // colour shows at the front.
        mesh.At(new(0, 0.15f, 0.15f), new(-8, 0, 0)).Paint(look.Breast).Lathe(Round(0.185f, 0.22f), 18);
        mesh.At(new(0, 0.25f, -0.33f), new(32, 0, 0)).Paint(look.Tail).Lathe(
            [new(0, -0.14f), new(0.05f, -0.1f), new(0.09f, 0.08f), new(0, 0.1f)], 10);
        // Folded wings, mostly sunk into the body: they reach 0.215 sideways, against the body's
        // 0.2.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            mesh.At(new(side * 0.155f, 0.19f, -0.06f), new(-8, side * 6, side * 14)).Paint(look.Wing).Lathe(Round(0.06f, 0.25f), 10);
        var head = kind == Bird.Crow ? new Vector3(0, 0.38f, 0.33f) : new Vector3(0, 0.56f, 0.27f);
        // Both ducks get a neck, whose upper end at about 0.56 meets the centre of the head, and a
        // white ring. The crow's head sits lower and further forward, against the body, and needs
        // neither.
        if (kind != Bird.Crow)
        {
            mesh.At(new(0, 0.36f, 0.23f), _upright + new Vector3(6, 0, 0)).Paint(look.Head).Lathe(
                [new(0.1f, -0.14f), new(0.07f, 0.02f), new(0.065f, 0.2f)], 14);
            mesh.At(new(0, 0.3f, 0.225f), _upright + new Vector3(6, 0, 0)).Paint(Color.White).Lathe(
                [new(0.1f, -0.03f), new(0.108f, 0), new(0.09f, 0.035f)], 14);
        }
        mesh.At(head.X, head.Y, head.Z).Paint(look.Head).Lathe(Round(0.105f, 0.12f), 16);
        // The bill starts 0.07 in front of the head's centre, inside the head's 0.12, so no gap
        // shows.
        mesh.At(new(head.X, head.Y - 0.025f, head.Z + 0.15f), new(6, 0, 0)).Paint(look.Bill).Add(Solid.Box(0.1f, 0.035f, 0.16f), 0.012f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.At(head.X + (side * 0.083f), head.Y + 0.03f, head.Z + 0.05f).Paint(Color.White).Lathe(Round(0.028f, 0.028f), 8);
            // The pupil reaches 0.117 from the middle and the white 0.111, so the pupil stays
            // visible.
            mesh.At(head.X + (side * 0.1f), head.Y + 0.032f, head.Z + 0.06f).Paint(_dark).Lathe(Round(0.017f, 0.017f), 8);
        }
        return mesh;
    }

    /// <summary>A spread wing that points along x (side 1) or against it (side -1).</summary>
    public static MeshBuilder MakeWing(Bird kind, float side, bool coarse)
    {
        // The wing's joint is at the origin, so that it can be turned there. The inner part ends
        // at 0.35 and the tip starts at about 0.32; the overlap hides the seam.
        var look = LookOf(kind);
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.008f };
        mesh.At(side * 0.17f, 0, 0).Paint(look.Wing).Box(0.36f, 0.035f, 0.24f);
        mesh.At(new(side * 0.45f, 0, -0.03f), new(0, side * 10, 0)).Paint(look.Tip).Box(0.26f, 0.028f, 0.17f);
        return mesh;
    }

    /// <summary>A scarecrow in an old coat, four metres high.</summary>
    public static MeshBuilder MakeScarecrow(bool coarse)
    {
        // Shared by all straw parts, so a new draw in between changes the shape of those after it.
        var random = new RandomSource(7);
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0.02f };
        // A rod is centred on its place: 3.2 long at height 1.6, it stands on the ground.
        mesh.At(new(0, 1.6f, 0), _upright).Paint(_wood).Rod(0.08f, 3.2f, 7);
        mesh.At(new(0, 2.72f, 0), new(0, 90, 0)).Rod(0.06f, 2.5f, 7);
        mesh.At(new(0, 2.2f, 0), default).Paint(_coat).Add(
            Solid.Loft(Solid.Rectangle(0.98f, 0.5f), -0.72f, Solid.Rectangle(0.74f, 0.4f), 0.68f), 0.05f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.At(new(side * 0.7f, 2.7f, 0), new(0, 0, side * -3)).Paint(MeshBuilder.Scale(_coat, 0.9f)).Box(0.72f, 0.28f, 0.28f);
            mesh.At(side * 1.15f, 2.68f, 0).Paint(_straw).Blob(new(0.34f, 0.24f, 0.26f), 0.35f, random);
            // Still straw-coloured from the line before. The eyes below switch to dark, which is
            // why the sleeve sets its colour again for the second side.
            mesh.At(side * 0.22f, 1.44f, 0).Blob(new(0.3f, 0.24f, 0.3f), 0.35f, random);
            // Eyes are two stitches each.
            foreach (var turn in (ReadOnlySpan<float>)[-45, 45])
                mesh.At(new(side * 0.11f, 3.37f, 0.275f), new(0, side * 14, turn)).Paint(_dark).Box(0.13f, 0.026f, 0.02f, 0);
        }
        // Each button sits 0.3 higher and 0.015 further back, because the coat thins from a half
        // depth of 0.25 at the hem to 0.2 at the top.
        for (var button = 0; button < 3; button++)
            mesh.At(0.02f, 1.86f + (button * 0.3f), 0.25f - (button * 0.015f)).Paint(new(0xE0A93C)).Lathe(Round(0.05f, 0.03f), 10);
        mesh.At(0, 2.93f, 0).Paint(_straw).Blob(new(0.62f, 0.16f, 0.5f), 0.3f, random);
        mesh.At(0, 3.3f, 0).Paint(_sack).Lathe(Round(0.29f, 0.29f), 16);
        mesh.At(0, 3.2f, 0.27f).Paint(_dark).Box(0.2f, 0.024f, 0.03f, 0);
        // Three dark stitches cross the mouth, 0.01 in front of it.
        for (var stitch = -1; stitch <= 1; stitch++)
            mesh.At(stitch * 0.07f, 3.2f, 0.28f).Box(0.018f, 0.075f, 0.02f, 0);
        return mesh;
    }

    /// <summary>Mud thrown up around a vehicle of this size, which stands in the middle.</summary>
    public static MeshBuilder MakeMud(float width, float length, bool coarse)
    {
        var random = new RandomSource(5);
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0, Shade = static (place, _) => Maths.Lerp(0.7f, 1.1f, place.Y / 0.5f) };
        const int lumps = 22;
        for (var i = 0; i < lumps; i++)
        {
            // Lumps are spaced about 16 degrees apart around an ellipse. Each strays by at most
            // 0.3 of a step, so neighbours stay at least 0.4 of a step apart and keep their order.
            var (sin, cos) = MathF.SinCos((i + random.Range(-0.3f, 0.3f)) * MathF.Tau / lumps);
            // For a width of 3, the lumps at the sides are centred 1.75 to 2.31 from the middle,
            // outside the half width of 1.5.
            var out1 = random.Range(0.94f, 1.24f);
            mesh.At(new(sin * width * 0.62f * out1, 0.02f, cos * length * 0.58f * out1), new(0, random.Range(0, 360), 0))
                .Paint(MeshBuilder.Scale(new(0x4A3929), random.Range(0.85f, 1.12f)))
                .Blob(new(random.Range(1.5f, 2.5f), random.Range(0.34f, 0.7f), random.Range(1, 1.6f)), 0.1f, random);
        }
        return mesh;
    }

    /// <summary>
    /// Colours are positional, in the order of Plumage; swapped ones would still compile. The crow
    /// is the default case, so any undefined value looks like one too.
    /// </summary>
    private static Plumage LookOf(Bird kind) => kind switch
    {
        Bird.Drake => new(new(0xA98563), new(0x7A3D24), new(0x17864C), new(0xF0A42C), new(0xB79B7A), new(0x3E6F9C), new(0xE6DCC8)),
        Bird.WhiteDuck => new(new(0xF4EFE2), new(0xF8F4EA), new(0xF8F4EA), new(0xF0912C), new(0xE6DFCF), new(0xDCD5C4), new(0xF4EFE2)),
        _ => new(new(0x26242A), new(0x2B2930), new(0x26242A), new(0x14131A), new(0x1C1B22), new(0x141318), new(0x1C1B22)),
    };

    /// <summary>Lathe profile of an ellipsoid.</summary>
    private static Vector2[] Round(float radius, float length) => [.. Enumerable.Range(0, 11).Select(i =>
    {
        // Eleven points go from -90 to 90 degrees in steps of 18. The length is a half length,
        // like the radius: Round(0.2, 0.36) is 0.4 thick and 0.72 long. Max keeps rounding errors
        // at the poles from giving a negative radius.
        var (sin, cos) = MathF.SinCos((i / 10f * MathF.PI) - (MathF.PI / 2));
        return new Vector2(MathF.Max(0, cos) * radius, sin * length);
    })];

    private readonly record struct Plumage(Color Back, Color Breast, Color Head, Color Bill, Color Wing, Color Tip, Color Tail);
}
