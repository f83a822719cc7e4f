using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    private void AddHullFittings(MeshBuilder builder)
    {
        var hull = _design.Hull;
        if (Has(Fitting.Lamps))
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Head lamps stand on the fenders, or look out of the nose where it covers these.
                const float radius = 0.09f, length = 0.14f;
                var y = MathF.Max(FenderHeight + 0.12f, NoseEdge.Y + 0.1f);
                var (onFender, onNose) = (MathF.Min(Half - 0.09f, OnNose(0.1f).X + 0.17f), NoseAt(y - radius) + 0.01f);
                var front = MathF.Max(onFender, onNose);
                var back = onFender > onNose ? front - length : MathF.Min(front - length, NoseAt(y + radius));
                builder.At(side * TrackPlace, y, (front + back) / 2).Paint(_trim).Rod(radius, front - back);
                builder.At(side * TrackPlace, y, front + 0.005f).Paint(_lens).Rod(0.07f, 0.02f);
            }
        }
        if (Has(Fitting.SpareLinks))
            AddOnNose(builder, _iron, rows: 1, columns: 5, new Vector3(0.2f, 0.07f, 0.24f), 0.3f);
        if (Has(Fitting.ExtraPlates))
            AddOnNose(
                builder, MeshBuilder.Scale(Paint, 1.05f), rows: 1, columns: 2, new Vector3(hull.Width * 0.36f, 0.09f, NoseLength * 0.6f),
                0.5f);
        if (Has(Fitting.ArmourBlocks))
            AddOnNose(
                builder, _trim, rows: Math.Clamp((int)(NoseLength / 0.34f), 1, 4), columns: (int)(hull.Width * 0.8f / 0.34f),
                new Vector3(0.3f, 0.16f, 0.28f), 0.5f);
        if (Has(Fitting.Drums))
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var at = OnTail(HasRoomOnDeck ? 0.62f : 0, 0.2f);
                builder.At(new Vector3(side * hull.Width * 0.22f, at.Y, at.X), new Vector3(0, 90, 0)).Paint(_trim)
                    .Lathe(Drum(0.24f, hull.Width * 0.36f), 12);
            }
        }
        if (Has(Fitting.Cargo))
            AddCargo(builder);
        if (Has(Fitting.Cables))
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                builder.At(
                    side * ((hull.Width / 2) - (hull.SideSlope * (hull.Height - FenderHeight)) - 0.08f),
                    hull.Height + 0.03f, (NoseTop.X + Profile[4].X) / 2)
                    .Paint(_darkIron).Rod(0.028f, (NoseTop.X - Profile[4].X) * 0.8f, 5);
            }
        }
        if (_design.Exhausts == null && Has(Standard.Exhausts))
            AddExhausts(builder);
        AddTail(builder);
        builder.Paint(Paint);
    }

    private void AddTurretFittings(MeshBuilder builder)
    {
        var (turret, back) = (_design.Turret, TurretBack);
        var (w, h, middle) = (turret.Width, turret.Height, (TurretFront + back) / 2);
        if (Has(Fitting.Stowage))
            builder.At(0, h * 0.45f, back - 0.14f).Paint(_trim).Box(w * 0.72f, h * 0.5f, 0.42f, 0.03f);
        if (Has(Fitting.Basket))
            AddBasket(builder);
        if (Has(Fitting.Antenna) || Has(Fitting.TwinAntennas))
        {
            // Placed on the roof, which is smaller than the turret's base and may be round.
            var inwards = turret.Form == TurretForm.Round ? 0.7f : 1;
            var (x, z) =
                (w * 0.34f * (1 - turret.Slope) * inwards, Maths.Lerp(middle, back * (1 - (turret.Slope * 0.45f)), 0.8f * inwards));
            AddAntenna(builder, new(-x, h, z), 1.5f);
            if (Has(Fitting.TwinAntennas))
                AddAntenna(builder, new(x, h, z), 1.9f);
        }
        if (Has(Fitting.Searchlight))
        {
            // Placed above the gun, where no sloped wall covers it.
            var radius = MathF.Min(0.17f, h * 0.22f);
            var (y, z) = (h + (radius * 0.97f), WallAt(h, 0, Vector2.UnitY) - 0.14f);
            builder.At(0, y, z).Paint(_trim).Rod(radius, 0.24f, 10);
            builder.At(0, y, z + 0.125f).Paint(_lens).Rod(radius * 0.82f, 0.02f, 10);
        }
        var armour = Has(Fitting.ArmourBlocks) ? 0.16f : Has(Fitting.ExtraPlates) ? 0.08f : 0;
        if (Has(Fitting.SmokeTubes))
            AddSmokeTubes(builder, armour);
        if (Has(Fitting.RoofGun))
        {
            // Mounted on the commander's cupola, or on a post of its own.
            var (foot, top) = turret.Cupolas > 0 ? (0.15f, 0.42f) : (-0.02f, 0.28f);
            var place = new Vector3(-w * 0.2f, h + top, TurretBack * 0.3f);
            builder.At(place.X, h + ((foot + top) / 2), place.Z).Paint(_iron).Box(0.06f, top - foot, 0.06f, 0);
            builder.At(place.X, place.Y, place.Z + 0.06f).Box(0.1f, 0.12f, 0.42f, 0.015f);
            builder.At(place.X, place.Y + 0.02f, place.Z + 0.62f).Paint(_darkIron).Rod(0.025f, 0.8f, 6);
        }
        if (Has(Fitting.Optics))
        {
            builder.At(w * 0.2f, h + 0.14f, TurretFront * 0.25f).Paint(_trim).Box(0.14f, 0.3f, 0.14f, 0.01f);
            builder.At(w * 0.2f, h + 0.34f, TurretFront * 0.25f).Box(0.3f, 0.2f, 0.24f, 0.02f);
            builder.At(w * 0.2f, h + 0.34f, (TurretFront * 0.25f) + 0.125f).Paint(new Color(0x2E4A50)).Box(0.22f, 0.12f, 0.01f, 0);
        }
        // Armour on the cheeks starts in front of the decal.
        var (decalEnd, cheekEnd) = (_decal.Corner.X + _decal.Size + 0.08f, TurretFront - (turret.Length * 0.12f));
        if (Has(Fitting.ExtraPlates))
            AddOnCheeks(
                builder.Paint(MeshBuilder.Scale(Paint, 1.05f)), (h * 0.12f, h * 0.78f), (decalEnd, cheekEnd), 0.08f, 0.02f);
        if (Has(Fitting.ArmourBlocks))
        {
            builder.Paint(_trim);
            var columns = Math.Clamp((int)((cheekEnd - decalEnd) / 0.36f), 1, 6);
            for (var i = 0; i < columns * 2; i++)
            {
                var (y, z) = ((h * 0.28f) + (i % 2 * 0.32f), decalEnd + (((i / 2) + 0.5f) * 0.36f));
                AddOnCheeks(builder, (y - 0.14f, y + 0.14f), (z - 0.17f, z + 0.17f), armour, 0);
            }
        }
        builder.Paint(Paint);
    }

    /// <summary>Centre of the plate with the smoke tubes, as z and y.</summary>
    private (float Z, float Y) SmokeTubes => ((TurretFront * 0.5f) - 0.07f, (_design.Turret.Height * 0.55f) + 0.065f);

    /// <summary>Four tubes on either side, on a plate that keeps them off the wall and its armour.</summary>
    private void AddSmokeTubes(MeshBuilder builder, float armour)
    {
        var (z, y) = SmokeTubes;
        var (wall, x) = (WallAt(y + 0.1f, z, Vector2.UnitX) - 0.02f, WallAt(y, z, Vector2.UnitX) + armour + 0.05f);
        builder.Paint(_iron);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            builder.At(side * (wall + x) / 2, y, z).Box(x - wall, 0.2f, 0.2f, 0);
            for (var i = 0; i < 4; i++)
            {
                var place = new Vector3(side * x, y + (i % 2 * 0.13f) - 0.065f, z + 0.07f - (i / 2 * 0.14f));
                builder.At(place, new Vector3(-30, side * 38, 0)).Rod(0.055f, 0.26f, 7);
            }
        }
    }

    private float NoseLength => Vector2.Distance(NoseEdge, NoseTop);

    /// <summary>A point on the upper nose plate as z and y: 0 at its lower edge, 1 at the deck.</summary>
    private Vector2 OnNose(float part) => Vector2.Lerp(NoseEdge, NoseTop, part);

    /// <summary>z of the upper nose plate at a height.</summary>
    private float NoseAt(float height) => OnNose(Math.Clamp((height - NoseEdge.Y) / (NoseTop.Y - NoseEdge.Y), 0, 1)).X;

    /// <summary>Places rows of boxes on the nose plate.</summary>
    private void AddOnNose(MeshBuilder builder, Color color, int rows, int columns, Vector3 size, float middle)
    {
        var lean = MathF.Atan2(NoseTop.Y - NoseEdge.Y, NoseEdge.X - NoseTop.X) * Maths.ToDegrees;
        var outwards = Vector2.Normalize(new Vector2(NoseTop.Y - NoseEdge.Y, NoseEdge.X - NoseTop.X));
        // Below the fenders the plate is only as wide as the space between the tracks.
        var lowest = Math.Clamp((FenderHeight - NoseEdge.Y) / MathF.Max(0.01f, NoseTop.Y - NoseEdge.Y), 0, 0.8f);
        for (var row = 0; row < rows; row++)
        {
            var part = Maths.Lerp(lowest, 1, middle) + ((row - ((rows - 1) / 2f)) * (size.Z + 0.03f) / NoseLength);
            var at = OnNose(part) + (outwards * (size.Y * 0.4f));
            // Skips rows that the turret covers.
            if (at.X - (size.Z / 2) < _design.TurretPlace.Z + TurretFront && at.Y + size.Y > _design.Hull.Height + TurretFoot)
                continue;
            for (var column = 0; column < columns; column++)
            {
                builder.At(new Vector3((column - ((columns - 1) / 2f)) * (size.X + 0.03f), at.Y, at.X), new Vector3(lean, 0, 0))
                    .Paint(color).Box(size.X, size.Y, size.Z, columns > 6 ? 0 : 0.015f);
            }
        }
    }

    private static void AddAntenna(MeshBuilder builder, Vector3 foot, float length)
    {
        builder.At(foot.X, foot.Y + 0.06f, foot.Z).Paint(_iron).Box(0.09f, 0.14f, 0.09f, 0.01f);
        // The antenna leans back a little. Alpha 0 excludes it from the outline, which would make it look like a glowing stick.
        builder.At(new Vector3(foot.X, foot.Y + (length / 2), foot.Z - (length * 0.06f)), new Vector3(-97, 0, 0))
            .Paint(_darkIron.Fade(0)).Rod(0.014f, length, 4);
    }

    private void AddBasket(MeshBuilder builder)
    {
        var turret = _design.Turret;
        var (w, h, z) = (turret.Width * 0.72f, turret.Height, TurretBack - 0.32f);
        builder.Paint(_iron);
        for (var i = 0; i < 3; i++)
        {
            var y = h * (0.2f + (i * 0.3f));
            var length = 0.03f - z - WallAt(y, w / 2, -Vector2.UnitY);
            builder.At(0, y, z).Box(w, 0.035f, 0.035f, 0);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                builder.At(side * w / 2, y, z + (length / 2) - 0.01f).Box(0.035f, 0.035f, length, 0);
        }
        builder.At(new Vector3(0, h * 0.36f, z + 0.17f), new Vector3(0, 90, 0)).Paint(_canvas).Rod(0.14f, w);
        builder.At(w * 0.2f, (h * 0.36f) + 0.23f, z + 0.17f).Paint(_trim).Box(w * 0.4f, 0.22f, 0.24f, 0.02f);
    }

    /// <summary>Whether cargo and exhaust stacks fit between the turret and the tail.</summary>
    private bool HasRoomOnDeck => _design.TurretPlace.Z + TurretBack - TailTop.X > 0.7f;

    private void AddCargo(MeshBuilder builder)
    {
        var hull = _design.Hull;
        if (!HasRoomOnDeck)
        {
            // Only the tarpaulin, on the hook plates.
            builder.At(new Vector3(0, TailEdge.Y - 0.19f, -Half - 0.15f), new Vector3(0, 90, 0)).Paint(_canvas)
                .Rod(0.13f, hull.Width * 0.48f);
            return;
        }
        var y = hull.Height + hull.EngineDeck;
        var z = TailTop.X + 0.25f;
        builder.At(new Vector3(0, y + 0.13f, z), new Vector3(0, 90, 0)).Paint(_canvas).Rod(0.13f, hull.Width * 0.55f);
        builder.At(hull.Width * 0.32f, y + 0.12f, z + 0.42f).Paint(_trim).Box(0.4f, 0.28f, 0.3f, 0.02f);
        builder.At(-hull.Width * 0.3f, y + 0.16f, z + 0.4f).Paint(MeshBuilder.Scale(_canvas, 0.8f)).Box(0.26f, 0.34f, 0.2f, 0.02f);
    }

    private void AddExhausts(MeshBuilder builder)
    {
        foreach (var place in Exhausts)
        {
            if (Has(Fitting.Stacks))
                builder.At(new Vector3(place.X, place.Y - 0.28f, place.Z), new Vector3(90, 0, 0)).Paint(_iron).Rod(0.1f, 0.56f);
            else
                builder.At(place.X, place.Y, place.Z + 0.24f).Paint(_iron).Rod(0.08f, 0.5f);
        }
    }

    /// <summary>Positions of the exhausts' ends.</summary>
    public IEnumerable<Vector3> Exhausts
    {
        get
        {
            var hull = _design.Hull;
            foreach (var place in _design.Exhausts ?? [])
                yield return new(place[0], place[1], place[2]);
            foreach (var side in _design.Exhausts == null ? (int[])[-1, 1] : [])
            {
                yield return !Has(Fitting.Stacks) ? new(side * hull.Width * 0.36f, TailEdge.Y + 0.1f, -Half - 0.1f)
                    : HasRoomOnDeck ? new(side * hull.Width * 0.3f, hull.Height + hull.EngineDeck + 0.5f, TailTop.X + 0.25f)
                    : new(side * ((hull.Width * 0.4f) + 0.06f), OnTail(0.5f, 0).Y + 0.5f, OnTail(0.5f, 0).X);
            }
        }
    }

    private static Vector2[] Drum(float radius, float length) =>
    [
        new(0, -length / 2), new(radius * 0.94f, -length / 2), new(radius, -length * 0.46f), new(radius, -length * 0.14f),
        new(radius * 1.05f, -length * 0.12f),
        new(radius * 1.05f, length * 0.12f), new(radius, length * 0.14f), new(radius, length * 0.46f), new(radius * 0.94f, length / 2),
        new(0, length / 2),
    ];
}
