/*
 * Builds the hull's mesh by cutting the side profile at fender height: a narrow lower body fits
 * between the tracks, and a wide upper one covers them. Fenders, deck, skirts, fittings and blocks
 * follow in the same builder. That builder carries bevel and paint from one step to the next, so
 * steps that change the paint set it back, and the large bodies come before the bevel is limited.
 */
using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    public MeshBuilder MakeHull()
    {
        var hull = _design.Hull;
        var builder = Start(hull.Bevel ?? MathF.Min(0.05f, hull.Height * 0.03f));
        if (Has(Standard.LowerHull))
        {
            // Leaves 4 cm on each side beside the tracks: a hull of 3 m with tracks of 0.45 m
            // gives 2.02 m.
            var inner = hull.Width - (2 * _design.Tracks.Width) - 0.08f;
            // Ends at the bevel of the upper part, so that there is no seam across nose and tail.
            builder.Add(Solid.Extrude(Solid.Cut(Profile, FenderHeight + (2 * builder.Bevel), keepAbove: false), inner));
        }
        if (Has(Standard.UpperHull))
        {
            var above = Solid.Cut(Profile, FenderHeight, keepAbove: true);
            // Half the width at a given height: full at the fenders, then narrower. With a slope
            // of 0.1, a point 0.6 m higher lies 0.06 m further in.
            builder.Add(Solid.Extrude(above, p => (hull.Width / 2) - (hull.SideSlope * (p.Y - FenderHeight))));
            builder.Bevel = MathF.Min(0.05f, builder.Bevel);
            if (Has(Standard.Fenders))
                AddFenders(builder, above);
            AddDeck(builder);
        }
        // Large bevels of a cast hull suit only its main bodies. The limit is repeated here
        // because a tank without an upper hull skips the one above.
        builder.Bevel = MathF.Min(0.05f, builder.Bevel);
        if (hull.Skirts > 0)
            AddSkirts(builder);
        AddHullFittings(builder);
        AddBlocks(builder, ofTurret: false);
        return builder;
    }

    public MeshBuilder MakePlate() =>
        Start(0.02f).Box(0.06f, _design.Tracks.Height * 0.6f, _design.Hull.Length * 0.2f);

    /// <summary>Thin plates over those parts of the tracks that the hull doesn't cover.</summary>
    private void AddFenders(MeshBuilder builder, Vector2[] above)
    {
        // Nose and tail may be longer further up, where fenders can't be attached.
        var rim = above.Where(p => p.Y < FenderHeight + 0.01f).ToList();
        // A profile's X runs along the tank. The rim needs at least one point, as Max and Min
        // throw on an empty list.
        var (front, back) = (rim.Max(p => p.X), rim.Min(p => p.X));
        var width = _design.Tracks.Width + 0.02f;
        builder.Paint(_trim);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddFender(front - 0.05f, Half, 32);
            AddFender(back + 0.05f, -Half, -32);

            void AddFender(float from, float to, float droop)
            {
                var length = MathF.Abs(to - from);
                if (length > 0.02f)
                    builder.At(side * TrackPlace, FenderHeight + 0.012f, (from + to) / 2).Box(width, 0.03f, length, 0.008f);
                // The flap hangs from the fender's end: at 32 degrees its half length covers about
                // 0.42 of the flap along the tank and 0.26 in height, so these offsets bring its
                // upper edge to the fender.
                var flap = _design.Tracks.Height * 0.3f;
                var way = MathF.Sign(droop);
                builder.At(
                    new Vector3(side * TrackPlace, FenderHeight - (flap * 0.26f), to + (way * flap * 0.4f)), new Vector3(droop, 0, 0))
                    .Box(width, 0.03f, flap, 0.008f);
            }
        }
        builder.Paint(Paint);
    }

    private void AddDeck(MeshBuilder builder)
    {
        var hull = _design.Hull;
        if (Has(Standard.Deck))
            AddEngineDeck(builder);
        if (Has(Standard.Hatch))
        {
            builder.Paint(_trim);
            builder.At(-hull.Width * 0.17f, hull.Height + 0.02f, NoseTop.X - 0.28f).Box(0.5f, 0.05f, 0.42f, 0.02f);
            builder.At(0, Profile[5].Y - 0.12f, -Half - 0.01f).Box(hull.Width * 0.5f, 0.2f, 0.05f, 0.015f);
        }
        builder.Paint(Paint);
    }

    /// <summary>Whether a raised engine deck fits between the turret and the tail.</summary>
    private bool HasRoomOnDeck => _design.TurretPlace.Z + TurretBack - TailTop.X > 0.7f;

    private void AddEngineDeck(MeshBuilder builder)
    {
        var hull = _design.Hull;
        var back = Profile[4].X;
        var front = _design.TurretPlace.Z + TurretBack;
        // The engine deck stays flat below a turret.
        var rise = HasRoomOnDeck ? hull.EngineDeck : MathF.Min(hull.EngineDeck, TurretFoot);
        var top = hull.Height + rise;
        // Where the turret leaves little room, the deck still takes a fifth of the hull's length
        // and runs on below the turret.
        var length = MathF.Max(front - back, hull.Length * 0.2f) * 0.9f;
        var width = hull.Width * 0.62f;
        var middle = back + 0.03f + (length / 2);
        // The box sinks 4 cm into the hull while its roof lies exactly at the top, where the
        // grilles are placed.
        if (rise > 0)
            builder.At(0, hull.Height + (rise / 2) - 0.02f, middle).Box(width, rise + 0.04f, length);
        builder.Paint(MeshBuilder.Scale(_trim, 0.72f));
        // A deck of 0.97 m gets 6 slats; the limits keep at least 2 on short decks and at most 8
        // on long ones.
        var slats = Math.Clamp((int)(length / 0.16f), 2, 8);
        for (var i = 0; i < slats; i++)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                builder.At(side * width * 0.24f, top + 0.012f, middle + (((i + 0.5f) / slats) - 0.5f) * length * 0.8f)
                    .Box(width * 0.36f, 0.024f, length * 0.45f / slats, 0);
        }
    }

    private void AddSkirts(MeshBuilder builder)
    {
        var hull = _design.Hull;
        var axle = _design.Tracks.WheelRadius;
        // The wheel's radius is also the axle's height, so a value of 1 ends the skirt at the
        // axles and 0.5 halfway there.
        var drop = (FenderHeight - axle) * Math.Clamp(hull.Skirts, 0, 1);
        var length = hull.Length * 0.86f;
        // A hull of 5.4 m has 4.64 m of skirts, which makes 4 plates.
        var plates = Math.Clamp((int)MathF.Round(length / 1.05f), 3, 7);
        for (var i = 0; i < plates; i++)
        {
            builder.Paint(i % 2 == 0 ? Paint : MeshBuilder.Scale(Paint, 0.95f));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // The plate's lower edge lies at the drop, while its upper edge overlaps the hull
                // by 12 cm. Neighbours keep a gap of 2.5 cm.
                builder.At(side * ((hull.Width / 2) + 0.03f), FenderHeight - (drop / 2) + 0.06f, (((i + 0.5f) / plates) - 0.5f) * length)
                    .Box(0.05f, drop + 0.12f, (length / plates) - 0.025f, 0.015f);
            }
        }
        builder.Paint(Paint);
    }
}
