/*
 * Places equipment on hull and turret from the design's dimensions, so that it fits any tank
 * within the allowed ranges. The builder keeps its last paint, so both methods that add fittings
 * set the tank's paint again at the end. The exhausts' positions serve the pipes here as well as
 * the smoke in the assembled tank, which keeps the two together.
 */
using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    private void AddHullFittings(MeshBuilder builder)
    {
        if (Has(Fitting.Lamps))
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Head lamps stand on the fenders, or look out of the nose where it covers these.
                const float radius = 0.09f, length = 0.14f;
                var y = MathF.Max(FenderHeight + 0.12f, NoseEdge.Y + 0.1f);
                // The nose is measured at the lamp's lower edge, where a plate that slopes back
                // reaches furthest forward. The larger of the two values wins, so the lamp isn't
                // buried in the nose.
                var (onFender, onNose) =
                    (MathF.Min(Half - 0.09f, Vector2.Lerp(NoseEdge, NoseTop, 0.1f).X + 0.17f), NoseAt(y - radius) + 0.01f);
                var front = MathF.Max(onFender, onNose);
                // On the nose the lamp reaches back at least to the plate at its upper edge, so no
                // gap opens behind it.
                var back = onFender > onNose ? front - length : MathF.Min(front - length, NoseAt(y + radius));
                builder.At(side * TrackPlace, y, (front + back) / 2).Paint(_trim).Rod(radius, front - back);
                builder.At(side * TrackPlace, y, front + 0.005f).Paint(_lens).Rod(0.07f, 0.02f);
            }
        }
        if (Has(Fitting.Pipes))
        {
            // The rod runs from 1 cm behind the exhaust's end to 49 cm before it, into the hull.
            foreach (var place in Exhausts)
                builder.At(place.X, place.Y, place.Z + 0.24f).Paint(_iron).Rod(0.08f, 0.5f);
        }
        AddTail(builder);
        builder.Paint(Paint);
    }

    private void AddTurretFittings(MeshBuilder builder)
    {
        var (w, h) = (_design.Turret.Width, _design.Turret.Height);
        // The bin reaches 7 cm into the turret, so that no gap shows between them.
        if (Has(Fitting.Stowage))
            builder.At(0, h * 0.45f, TurretBack - 0.14f).Paint(_trim).Box(w * 0.72f, h * 0.5f, 0.42f, 0.03f);
        if (Has(Fitting.SmokeTubes))
            AddSmokeTubes(builder);
        if (Has(Fitting.RoofGun))
        {
            // Mounted on the commander's cupola, or on a post of its own.
            var (foot, top) = _design.Turret.Cupolas > 0 ? (0.15f, 0.42f) : (-0.02f, 0.28f);
            var place = new Vector3(-w * 0.2f, h + top, TurretBack * 0.3f);
            // Without a cupola the post starts 2 cm below the roof, so that it has no visible gap
            // at its foot.
            builder.At(place.X, h + ((foot + top) / 2), place.Z).Paint(_iron).Box(0.06f, top - foot, 0.06f, 0);
            builder.At(place.X, place.Y, place.Z + 0.06f).Box(0.1f, 0.12f, 0.42f, 0.015f);
            builder.At(place.X, place.Y + 0.02f, place.Z + 0.62f).Paint(_darkIron).Rod(0.025f, 0.8f, 6);
        }
        builder.Paint(Paint);
    }

    /// <summary>Centre of the plate with the smoke tubes, as z and y.</summary>
    private (float Z, float Y) SmokeTubes => ((TurretFront * 0.5f) - 0.07f, (_design.Turret.Height * 0.55f) + 0.065f);

    /// <summary>Four tubes on either side, on a plate that keeps them off the wall.</summary>
    private void AddSmokeTubes(MeshBuilder builder)
    {
        var (z, y) = SmokeTubes;
        // The wall leans inwards, so the plate's inner face is measured at its upper edge and set
        // 2 cm deeper; otherwise the top would stand off the wall.
        var (wall, x) = (WallAt(y + 0.1f, z) - 0.02f, WallAt(y, z) + 0.05f);
        builder.Paint(_iron);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            builder.At(side * (wall + x) / 2, y, z).Box(x - wall, 0.2f, 0.2f, 0);
            for (var i = 0; i < 4; i++)
            {
                // Two rows by two columns: the remainder picks the row and the quotient the
                // column. Tube 3 sits 0.065 m above and 0.07 m behind the middle.
                var place = new Vector3(side * x, y + (i % 2 * 0.13f) - 0.065f, z + 0.07f - (i / 2 * 0.14f));
                builder.At(place, new Vector3(-30, side * 38, 0)).Rod(0.055f, 0.26f, 7);
            }
        }
    }

    /// <summary>z of the upper nose plate at a height.</summary>
    private float NoseAt(float height) =>
        Maths.Lerp(NoseEdge.X, NoseTop.X, Math.Clamp((height - NoseEdge.Y) / (NoseTop.Y - NoseEdge.Y), 0, 1));

    /// <summary>Positions of the exhausts' ends.</summary>
    public IEnumerable<Vector3> Exhausts => _design.Exhausts is { } places
        ? places.Select(static place => new Vector3(place[0], place[1], place[2]))
        : ((int[])[-1, 1]).Select(side => new Vector3(side * _design.Hull.Width * 0.36f, TailEdge.Y + 0.1f, -Half - 0.1f));
}
