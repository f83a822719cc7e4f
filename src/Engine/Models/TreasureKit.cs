/*
 * Models rewards as meshes: a crate in separate parts, heaps of coins, a jerry can, a cup and a
 * star emblem. Begin creates the builder; each method then places shapes with At or Place and
 * colours them with Paint, which holds until the next Paint. Body, lid and filling share Width,
 * Depth and Beam, so these parts change together. Body and filling stand at the crate's origin,
 * while the lid is built around its hinge and has to be moved to Hinge. Coins vary by seeded
 * random numbers, so adding or reordering draws changes the whole heap.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Builds what players win and buy: crates, 1.6 m wide, and heaps of coins.</summary>
internal static class TreasureKit
{
    private const float Width = 1.6f;
    private const float Depth = 1.04f;
    private const float BodyHeight = 0.74f;
    private const float LidHeight = 0.36f;
    private const float Beam = 0.13f;
    private const float CoinRadius = 0.165f;
    private const float CanDepth = 0.3f;
    private const int MaxCoins = 420;
    /// <summary>
    /// Height of the filling's dome in the middle of the crate; it falls to zero towards the walls.
    /// </summary>
    private const float FillingHeight = 0.26f;

    /// <summary>The golden angle in radians: spreads coins evenly, as seeds in a sunflower.</summary>
    private const float Turn = 2.39996f;

    private static readonly Color _iron = new(0x1E2125);
    private static readonly Color _inside = new(0x3A2C1C);

    /// <summary>Position of the lid's hinge.</summary>
    public static Vector3 Hinge => new(0, BodyHeight, -Depth / 2);

    /// <summary>The lid's profile, with its hinge at the origin.</summary>
    private static ReadOnlySpan<Vector2> LidProfile => new Vector2[]
    {
        new(0, 0), new(0, LidHeight * 0.42f), new(Depth * 0.2f, LidHeight), new(Depth * 0.8f, LidHeight), new(Depth, LidHeight * 0.42f),
        new(Depth, 0),
    };

    public static MeshBuilder MakeBody(Color paint, Color trim, Color metal, bool coarse)
    {
        var mesh = Begin(coarse);
        // Centres of the frame's beams, half a beam inside the crate's size, so that their outer
        // faces end at it: 0.735 + 0.065 = 0.8 along x.
        var half = new Vector3((Width - Beam) / 2, BodyHeight / 2, (Depth - Beam) / 2);
        // The boards end 0.039 m inside the frame's outer faces, so the beams stand out. The
        // trailing Paint sets the colour of the frame in the next loop.
        mesh.At(0, half.Y, 0).Paint(paint).Box(Width - (Beam * 0.6f), BodyHeight - 0.04f, Depth - (Beam * 0.6f), 0.01f).Paint(trim);
        foreach (var z in (ReadOnlySpan<float>)[-half.Z, half.Z])
        {
            foreach (var x in (ReadOnlySpan<float>)[-half.X, half.X])
                mesh.At(x, half.Y, z).Box(Beam, BodyHeight, Beam);
            mesh.At(0, Beam / 2, z).Box(Width, Beam, Beam);
            mesh.At(0, BodyHeight - (Beam / 2), z).Box(Width, Beam, Beam);
            // A little thinner than the frame: the outer faces are at 0.516 here and at 0.52
            // there, since equal depths would flicker where the beams cross.
            foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0.36f])
                mesh.At(x, half.Y, z).Box(Beam * 0.9f, BodyHeight, Beam * 0.94f);
        }
        foreach (var x in (ReadOnlySpan<float>)[-half.X, half.X])
        {
            // The trim has to be painted again in each pass, because the handle below switches to
            // iron.
            mesh.At(x, Beam / 2, 0).Paint(trim).Box(Beam, Beam, Depth);
            mesh.At(x, BodyHeight - (Beam / 2), 0).Box(Beam, Beam, Depth);
            mesh.At(x + (MathF.Sign(x) * 0.07f), BodyHeight * 0.56f, 0).Paint(_iron).Box(0.05f, 0.06f, 0.34f, 0.015f);
        }
        // The lock covers the gap below the lid.
        var front = (Depth / 2) + 0.03f;
        mesh.At(0, BodyHeight - 0.07f, front).Paint(_iron).Box(0.26f, 0.36f, 0.09f, 0.03f);
        mesh.At(0, BodyHeight - 0.09f, front + 0.05f).Paint(metal).Box(0.11f, 0.11f, 0.03f, 0.02f);
        return mesh.At(0, BodyHeight - 0.17f, front + 0.05f).Box(0.045f, 0.1f, 0.03f, 0.01f);
    }

    public static MeshBuilder MakeLid(Color paint, Color trim, bool coarse)
    {
        // Extrude lays the profile's x along z and its length along x, so the lid reaches from the
        // hinge at z = 0 to the front at z = 1.04.
        var mesh = Begin(coarse).Paint(paint).Add(Solid.Extrude(LidProfile, Width - (Beam * 0.6f)), 0.01f).Paint(trim);
        Span<Vector2> rib = stackalloc Vector2[LidProfile.Length];
        for (var i = 0; i < rib.Length; i++)
        {
            // Ribs protrude a little from the boards.
            var out_ = LidProfile[i] - new Vector2(Depth / 2, 0);
            // Scales about the middle of the lid's base, so that ribs grow to both sides and
            // upwards while their feet stay at y = 0: the top rises from 0.36 to 0.396, and the
            // back edge moves from 0 to -0.016.
            rib[i] = new Vector2(Depth / 2, 0) + new Vector2(out_.X * 1.03f, out_.Y * 1.1f);
        }
        // Frame, ribs and boards end at different heights below, too, to avoid z-fighting.
        foreach (var x in (ReadOnlySpan<float>)[(-Width + Beam) / 2, -0.36f, 0.36f, (Width - Beam) / 2])
            mesh.At(x, -0.008f, 0).Add(Solid.Extrude(rib, Beam));
        // The undersides are at 0 for the boards, -0.008 for the ribs and -0.016 for this frame.
        foreach (var z in (ReadOnlySpan<float>)[Beam / 2, Depth - (Beam / 2)])
            mesh.At(0, (Beam * 0.45f) - 0.016f, z).Box(Width + 0.01f, Beam * 0.9f, Beam * 1.1f);
        // Covers the underside of the boards, which shows once the lid is open.
        return mesh.At(0, -0.03f, Depth / 2).Paint(_inside).Box(Width * 0.86f, 0.02f, Depth * 0.78f, 0);
    }

    /// <summary>Fills an open crate with layers of coins up to its rim, and above it in the middle.</summary>
    public static MeshBuilder MakeFilling(Color metal, bool coarse)
    {
        // Half the room inside the frame, 0.67 by 0.39. Coin positions are divided by these below,
        // so that 1 means the wall.
        const float width = (Width / 2) - Beam, depth = (Depth / 2) - Beam, radius = 0.15f;
        var (mesh, random) = (Begin(coarse), new RandomSource(7));
        mesh.Shade = null;
        // Hides the crate's inside between the coins.
        mesh.Paint(MeshBuilder.Scale(metal, 0.5f)).At(0, BodyHeight - 0.01f, 0).Box(width * 2, 0.02f, depth * 2, 0);
        Vector2[] coin =
        [
            new(0, -0.02f), new(radius * 0.72f, -0.02f), new(radius * 0.78f, -0.034f), new(radius * 0.95f, -0.034f), new(radius, -0.024f),
            new(radius, 0.024f), new(radius * 0.95f, 0.034f), new(radius * 0.78f, 0.034f), new(radius * 0.72f, 0.02f), new(0, 0.02f),
        ];
        for (var layer = 0; layer < 3; layer++)
        {
            var (across, deep) = (width - radius + 0.03f - (layer * 0.09f), depth - radius + 0.03f - (layer * 0.05f));
            // Upper layers are smaller: 6 by 4, 5 by 3 and 4 by 2 coins, 47 in all.
            var (columns, rows) = (6 - layer, 4 - layer);
            for (var i = 0; i < columns * rows; i++)
            {
                // The quarter added to x below centres the pattern over both kinds of rows: with
                // six columns, even rows run from -0.92 to 0.75 of across and odd ones from -0.75
                // to 0.92.
                var (column, row) = (i % columns, i / columns);
                // Every other row is offset by half a coin.
                var x = (((column + (row % 2 * 0.5f) + 0.25f) / columns * 2) - 1) * across;
                // Rows run from edge to edge: four of them with deep = 0.27 lie at -0.27, -0.09,
                // 0.09 and 0.27.
                var z = rows == 1 ? 0 : ((row / (rows - 1f) * 2) - 1) * deep;
                (x, z) = (x + random.Range(-0.03f, 0.03f), z + random.Range(-0.02f, 0.02f));
                var (u, v) = (x / width, z / depth);
                // A dome with its full height at u = v = 0 and none at the walls: u = 0.5 and v =
                // 0 give 0.26 * 0.75 = 0.195. The vector up below is the normal of this surface,
                // from its derivatives along x and z; change both together.
                var height = FillingHeight * (1 - (u * u)) * (1 - (v * v));
                // Coins tilt with the heap's slope, each a little differently.
                var up = new Vector3(
                    (2 * FillingHeight * u / width * (1 - (v * v))) + random.Range(-0.16f, 0.16f), 1,
                    (2 * FillingHeight * v / depth * (1 - (u * u))) + random.Range(-0.16f, 0.16f));
                // Turns the coin's axis, z, towards up and only then moves it; the other order
                // would swing it around the origin. The layers lie at 0.6, 0.8 and 1 times the
                // dome's height.
                mesh.Place = Matrix4x4.CreateFromQuaternion(Maths.LookRotation(Vector3.Normalize(up)))
                    * Matrix4x4.CreateTranslation(x, BodyHeight + 0.02f + (height * (0.6f + (layer * 0.2f))), z);
                var light = random.Range(0.92f, 1.08f);
                // Brightness goes by the segment of the profile: 0 and 8 are the two faces, 4 is
                // the outer edge, and the raised rims between them are the brightest.
                mesh.Paint(MeshBuilder.Scale(metal, light)).Lathe(coin, 20, (bend, _) => bend is 0 or 8 ? 0.8f : bend == 4 ? 0.72f : 1.12f);
            }
        }
        return mesh;
    }

    /// <summary>A heap of coins.</summary>
    public static MeshBuilder MakeCoins(Color metal, Vector2 spread, float height, int seed, bool coarse)
    {
        var (mesh, random) = (Begin(coarse), new RandomSource((ulong)seed + 1));
        mesh.Shade = null;
        // The spreads are the heap's radii along x and z. They must be above zero, as the height
        // is divided by the larger one.
        var size = MathF.Max(spread.X, spread.Y);
        // Fills the gaps between the coins.
        mesh.Paint(MeshBuilder.Scale(metal, 0.55f)).At(default, Vector3.Zero)
            .Add(
                Solid.Loft(
                    Solid.Ring(14, spread.X * 1.9f, spread.Y * 1.9f), -0.02f, Solid.Ring(14, spread.X * 0.12f, spread.Y * 0.12f),
                    height * 0.94f),
                0);
        // Heaps that would need more coins than the maximum get larger ones.
        var needed = spread.X * spread.Y * (1 + (height / size)) / (CoinRadius * CoinRadius) * 2.2f;
        // The factor 0.8 lets coins grow only when needed is more than 1.56 times the maximum; up
        // to there, they just lie less densely. With a spread of 2 by 2 and height 1, needed is
        // 485: a fine heap gets 420 coins of normal size, a coarse one 210 with a radius of 0.2.
        var most = coarse ? MaxCoins / 2 : MaxCoins;
        var (count, radius) = ((int)MathF.Min(most, needed), CoinRadius * MathF.Max(1, MathF.Sqrt(needed / most) * 0.8f));
        // The rim is brighter than the face, so that single coins can be told apart from afar.
        Vector2[] face = [new(0, -0.012f), new(radius * 0.82f, -0.012f), new(radius * 0.82f, 0.012f), new(0, 0.012f)];
        // Both variants start inside the face's edge at 0.82 of the radius, so that no gap opens
        // between face and rim.
        Vector2[] rim = coarse
            ? [new(radius * 0.74f, -0.024f), new(radius, -0.024f), new(radius, 0.024f), new(radius * 0.74f, 0.024f)]
            : [new(radius * 0.8f, -0.012f), new(radius * 0.86f, -0.024f), new(
                radius, -0.024f), new(radius, 0.024f), new(radius * 0.86f, 0.024f), new(radius * 0.8f, 0.012f)];
        // Slope of the heap's side in degrees, measured along its longer axis.
        var slope = MathF.Atan2(height, size) / Maths.ToRadians;
        for (var i = 0; i < count; i++)
        {
            // The square root gives equal areas equal numbers of coins: a quarter of them lies
            // within half the radius. The first coin is next to the top, the last one near the
            // edge.
            var (far, angle) = (MathF.Sqrt((i + 0.5f) / count), i * Turn);
            var place = new Vector3(MathF.Sin(angle) * far * spread.X, height * (1 - far), MathF.Cos(angle) * far * spread.Y);
            // Quaternion products apply from right to left: the coin is tipped sideways, laid onto
            // the slope, then turned to its side of the heap. The 90 degrees are needed because a
            // coin's axis is z, which has to become vertical where the slope is 0.
            var lie = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle) * Quaternion.CreateFromAxisAngle(
                Vector3.UnitX, (slope + 90 + random.Range(-13f, 13f)) * Maths.ToRadians)
                * Quaternion.CreateFromAxisAngle(Vector3.UnitY, random.Range(-0.35f, 0.35f));
            mesh.Place = Matrix4x4.CreateFromQuaternion(lie) * Matrix4x4.CreateTranslation(place);
            var light = random.Range(0.94f, 1.06f);
            mesh.Paint(MeshBuilder.Scale(metal, 0.9f * light)).Lathe(face, 10).Paint(MeshBuilder.Scale(metal, 1.08f * light))
                .Lathe(rim, 10);
        }
        return mesh;
    }

    /// <summary>A jerry can with a flash on its front, 1.1 m high.</summary>
    public static MeshBuilder MakeCan(Color paint, bool coarse)
    {
        var (mesh, dark) = (Begin(coarse), MeshBuilder.Scale(paint, 0.8f));
        const float half = CanDepth / 2;
        // Profile from the side, with the corner cut off where the cap is.
        Span<Vector2> outline = [new(-0.36f, 0), new(-0.36f, 0.7f), new(-0.2f, 0.86f), new(0.36f, 0.86f), new(0.36f, 0)];
        Span<Vector2> rim = [new(-0.38f, 0.02f), new(-0.38f, 0.71f), new(-0.2f, 0.88f), new(0.38f, 0.88f), new(0.38f, 0.02f)];
        var upright = new Vector3(0, 90, 0);
        // The quarter turn brings the profile's x from z to x, so that the broad sides face along
        // z. The thin rim is 0.02 m larger and forms a seam around the can.
        mesh.At(default, upright).Paint(paint).Add(Solid.Extrude(outline, CanDepth), 0.06f).Paint(dark)
            .Add(Solid.Extrude(rim, 0.05f), 0.01f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            foreach (var turn in (ReadOnlySpan<float>)[-40, 40])
                mesh.At(new(0, 0.4f, side * half), new(0, 0, turn)).Paint(dark).Box(0.06f, 0.82f, 0.04f, 0.015f);
        }
        // This outline is concave, so the loop below builds it from two convex quads that share
        // the edge between points 2 and 5.
        Span<Vector2> flash =
        [
            new(0.05f, 0.66f), new(-0.16f, 0.36f), new(-0.01f, 0.36f), new(-0.06f, 0.12f), new(0.17f, 0.44f), new(0.02f, 0.44f),
        ];
        foreach (var part in (ReadOnlySpan<int[]>)[[0, 1, 2, 5], [5, 2, 3, 4]])
            mesh.At(new(0, 0, half + 0.03f), upright).Paint(new(0xF6F3D6)).Add(
                Solid.Extrude([flash[part[0]], flash[part[1]], flash[part[2]], flash[part[3]]], 0.03f), 0);
        foreach (var z in (ReadOnlySpan<float>)[-0.09f, 0, 0.09f])
        {
            mesh.At(0.08f, 1.02f, z).Paint(dark).Box(0.46f, 0.05f, 0.05f, 0.015f);
            mesh.At(0.28f, 0.94f, z).Box(0.05f, 0.18f, 0.05f, 0.015f);
            mesh.At(-0.12f, 0.94f, z).Box(0.05f, 0.18f, 0.05f, 0.015f);
        }
        // The cap is turned by 45 degrees to match the cut corner, which climbs 0.16 over 0.16.
        return mesh.At(new(-0.33f, 0.85f, 0), new(0, 0, 45)).Paint(new(0xD9DCDA)).Box(0.2f, 0.16f, 0.2f, 0.03f);
    }

    /// <summary>A cup with two handles and a star on a pedestal, 1.6 m high.</summary>
    public static MeshBuilder MakeCup(Color metal, bool coarse)
    {
        var mesh = Begin(coarse).Paint(_iron);
        mesh.At(0, 0.16f, 0).Box(0.98f, 0.32f, 0.72f, 0.03f).Paint(metal);
        mesh.At(0, 0.17f, 0.37f).Box(0.42f, 0.14f, 0.03f, 0.01f);
        mesh.At(0, 0.35f, 0).Box(0.8f, 0.07f, 0.6f, 0.02f);
        var upright = new Vector3(-90, 0, 0);
        mesh.Shade = null;
        // Points are radius and height: up the outside from the foot to 1.27, then down the inside
        // to 0.66, which leaves the bowl open at the top.
        mesh.At(new(0, 0.38f, 0), upright).Lathe(
        [
            new(0, 0), new(0.3f, 0), new(0.3f, 0.05f), new(0.14f, 0.13f), new(0.075f, 0.26f), new(0.13f, 0.33f),
            new(0.13f, 0.38f), new(0.09f, 0.42f), new(0.26f, 0.52f),
            new(0.44f, 0.74f), new(0.5f, 1.04f), new(0.53f, 1.2f), new(0.59f, 1.2f), new(0.59f, 1.27f), new(0.5f, 1.27f),
            new(0.46f, 1.16f), new(0.2f, 0.72f), new(0, 0.66f),
        ], 28);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // From the belly, which is narrower, to the rim.
            for (var i = 0; i < 11; i++)
            {
                // Eleven boxes follow an arc from -135 to 100 degrees, each turned along it: the
                // first is at x = 0.40, y = 1.15, the last at x = 0.52, y = 1.56, and between them
                // the handle swings out to 0.78.
                var angle = (-135 + (i * 23.5f)) * Maths.ToRadians;
                var (sin, cos) = MathF.SinCos(angle);
                mesh.At(new(side * (0.56f + (0.22f * cos)), 1.32f + (0.24f * sin), 0), new(0, 0, side * (angle / Maths.ToRadians)))
                    .Box(0.075f, 0.125f, 0.1f, 0.02f);
            }
        }
        // The star lies on the bulge.
        return SupplyKit.AddStar(mesh.Paint(new(0xFFF3C2)), new(0, 1.28f, 0.5f), 0.17f, 0.05f);
    }

    /// <summary>The VIP emblem: an eight-pointed star, 2 m across, with a V on its shield. Faces along z.</summary>
    public static MeshBuilder MakeStar(Color metal, bool coarse)
    {
        var mesh = Begin(coarse).Paint(metal);
        // Replaces the shade by height with one by direction, which sets apart the front, faces
        // that look up, and the rest.
        mesh.Shade = static (_, normal) => normal.Z > 0.9f ? 1 : normal.Y > 0.3f ? 1.12f : 0.72f;
        // Half the diagonal of a 1.41 m square is 1 m, so two squares an eighth of a turn apart
        // put eight tips on a circle 2 m across.
        foreach (var turn in (ReadOnlySpan<float>)[0, 45])
            mesh.At(default, new(0, 0, turn)).Box(1.41f, 1.41f, 0.34f, 0.06f);
        mesh.At(0, 0, 0.17f).Paint(MeshBuilder.Scale(metal, 1.12f)).Lathe(
            [new(0.6f, 0), new(0.76f, 0), new(0.76f, 0.06f), new(0.7f, 0.1f), new(0.65f, 0.1f), new(0.6f, 0.05f)], coarse ? 24 : 48);
        mesh.At(0, 0, 0.17f).Paint(metal).Lathe([new(0, 0), new(0.61f, 0), new(0.61f, 0.02f), new(0, 0.02f)], coarse ? 24 : 48);
        // The bars lean outwards by 21 degrees: their lower ends meet near x = 0, and the upper
        // ones are about 0.3 from the middle.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            mesh.At(new(side * 0.155f, 0.01f, 0.21f), new(0, 0, side * -21)).Paint(_iron).Box(0.17f, 0.84f, 0.09f, 0.02f);
        return mesh;
    }

    /// <summary>
    /// Brightness rises with height, from 0.8 at y = 0 over 0.92 at 0.4 to 1.04 at 0.8; faces that
    /// look down get 0.7 of that.
    /// </summary>
    private static MeshBuilder Begin(bool coarse) => new()
    {
        Coarse = coarse,
        Bevel = 0.025f,
        Shade = static (place, normal) => Maths.Lerp(0.8f, 1.04f, place.Y / 0.8f) * (normal.Y < -0.3f ? 0.7f : 1),
    };
}
