namespace Duskroll.Engine.Models;

internal sealed partial class TankKit
{
    /// <summary>Height of the turret walls' lower edge above the deck, in metres.</summary>
    private const float TurretFoot = 0.05f;

    private readonly (Vector2 Corner, float Size) _decal;

    private float TurretBevel => _design.Turret.Bevel ?? MathF.Min(0.05f, _design.Turret.Height * 0.06f);

    public MeshBuilder MakeTurret()
    {
        var turret = _design.Turret;
        var builder = Start(TurretBevel);
        // The turret's origin is on the deck, so there is no dirt to shade.
        builder.Shade = (_, normal) => normal.Y < -0.3f ? 0.62f : 1 + (0.04f * normal.Y);
        builder.Paint(MeshBuilder.Scale(_trim, 0.7f));
        var ring = Solid.Ring(12, turret.Width * 0.7f, turret.Width * 0.7f);
        builder.At(0, 0, 0).Add(Solid.Loft(ring, -0.05f, ring, 0.07f), 0);
        builder.Paint(Paint);
        var foot = MakeFoot();
        var roof = MakeRoof(foot);
        builder.SecondUv = DecalUv;
        // The round lower edge of a cast turret is sunk into the deck, so that its wall carries the whole decal.
        builder.Add(Solid.Loft(foot, MathF.Min(TurretFoot, 0.1f - TurretBevel), roof, turret.Height));
        builder.SecondUv = null;
        builder.Bevel = MathF.Min(0.05f, builder.Bevel);
        AddCupolas(builder);
        AddGun(builder);
        AddTurretFittings(builder);
        AddBlocks(builder, ofTurret: true);
        return builder;
    }

    private Vector2[] MakeFoot()
    {
        var turret = _design.Turret;
        var (w, front, back) = (turret.Width / 2, TurretFront, TurretBack);
        var middle = (front + back) / 2;
        if (turret.Form == TankDesign.TurretForm.Round)
            return [.. Solid.Ring(12, turret.Width, turret.Length).Select(p => p + new Vector2(0, middle))];
        var mouth = w * Math.Clamp(_design.Gun.Mantlet + 0.1f, 0.25f, 0.85f);
        var (cheek, cut) = turret.Form switch
        {
            TankDesign.TurretForm.Wedge => (0.5f, 0.16f),
            TankDesign.TurretForm.Box => (0.08f, 0.05f),
            _ => (0.26f, 0.14f),
        };
        cheek *= turret.Length;
        cut *= turret.Width;
        if (turret.Form == TankDesign.TurretForm.Box)
            mouth = w * 0.86f;
        return
        [
            new(-w, back + cut), new(-w, front - cheek), new(-mouth, front), new(mouth, front),
            new(w, front - cheek), new(w, back + cut), new(w - cut, back), new(cut - w, back),
        ];
    }

    private Vector2[] MakeRoof(Vector2[] foot)
    {
        var turret = _design.Turret;
        var slope = Math.Clamp(turret.Slope, 0, 0.6f);
        var front = turret.Form == TankDesign.TurretForm.Wedge ? slope * 1.6f : slope * 0.8f;
        return [.. foot.Select(p => new Vector2(
            p.X * (1 - slope),
            p.Y > 0 ? p.Y * (1 - front) : p.Y * (1 - (slope * 0.45f))))];
    }

    /// <summary>Outline of the turret's wall at a height, from above.</summary>
    private Vector2[] OutlineAt(float height)
    {
        var foot = MakeFoot();
        return [.. foot.Zip(MakeRoof(foot), (low, high) => Vector2.Lerp(low, high, height / _design.Turret.Height))];
    }

    /// <summary>Distance of the turret's wall from its middle plane, at a height and a position along the turret.</summary>
    private float WallAt(float height, float z)
    {
        var (line, furthest) = (OutlineAt(height), 0f);
        for (var i = 0; i < line.Length; i++)
        {
            var (from, to) = (line[i], line[(i + 1) % line.Length]);
            if ((from.Y > z) != (to.Y > z))
                furthest = MathF.Max(furthest, Vector2.Lerp(from, to, (z - from.Y) / (to.Y - from.Y)).X);
        }
        return furthest;
    }

    private void AddCupolas(MeshBuilder builder)
    {
        var turret = _design.Turret;
        var radius = Math.Clamp(turret.Width * 0.16f, 0.18f, 0.36f);
        for (var i = 0; i < turret.Cupolas; i++)
        {
            var side = i == 0 ? -1 : 1;
            var place = new Vector3(side * turret.Width * 0.2f, turret.Height, TurretBack * 0.3f);
            var ring = Solid.Ring(8, radius * 2, radius * 2);
            builder.At(place.X, place.Y, place.Z).Paint(Paint).Add(
                Solid.Loft(ring, -0.02f, Solid.Ring(8, radius * 1.7f, radius * 1.7f), radius * (i == 0 ? 0.75f : 0.4f)), 0.02f);
            builder.At(place.X, place.Y + (radius * (i == 0 ? 0.75f : 0.4f)) + 0.02f, place.Z).Paint(_trim).Add(
                Solid.Loft(Solid.Ring(8, radius * 1.4f, radius * 1.4f), -0.02f, Solid.Ring(8, radius * 1.3f, radius * 1.3f), 0.025f),
                0.01f);
        }
        builder.Paint(Paint);
    }

    private void AddGun(MeshBuilder builder)
    {
        var (gun, turret) = (_design.Gun, _design.Turret);
        var width = Math.Clamp(gun.Mantlet, 0.15f, 0.8f) * turret.Width;
        var height = turret.Height * 0.62f;
        // The front of a sloped turret leans back: the mantlet fills the gap.
        var depth = MathF.Max(gun.Radius * 4, turret.Length * turret.Slope * 0.35f);
        var foot = Solid.CutRectangle(width, depth * 2, MathF.Min(width, depth) * 0.2f);
        var roof = Solid.CutRectangle(width * 0.9f, depth * 1.6f, MathF.Min(width, depth) * 0.2f);
        if (Has(TankDesign.Standard.Mantlet))
            builder.At(0, GunHeight, TurretFront - (depth * 0.55f)).Paint(_trim).Add(Solid.Loft(foot, -height / 2, roof, height / 2));
        var spread = gun.Barrels > 1 ? MathF.Max(gun.Radius * 2.4f, width * 0.24f) : 0;
        for (var i = 0; i < Math.Clamp(gun.Barrels, 1, 2); i++)
        {
            builder.At(i == 0 ? -spread : spread, GunHeight, TurretFront).Paint(Paint);
            AddBarrel(builder, gun);
        }
        builder.Paint(Paint);
    }

    private static void AddBarrel(MeshBuilder builder, TankDesign.GunDesign gun)
    {
        var (r, length) = (gun.Radius, gun.Length);
        var muzzle = gun.Muzzle switch
        {
            TankDesign.MuzzleForm.Plain => 0,
            TankDesign.MuzzleForm.Collar => r * 4,
            TankDesign.MuzzleForm.Brake => r * 6,
            _ => r * 9,
        };
        var end = length - muzzle;
        List<Vector2> line = [new(0, -0.2f), new(r * 1.75f, -0.2f), new(r * 1.6f, length * 0.1f), new(r * 1.3f, length * 0.14f)];
        if (gun.Sleeve)
            line.AddRange(
                [
                    new(r * 1.2f, length * 0.42f), new(r * 1.7f, length * 0.45f), new(r * 1.7f, length * 0.58f),
                    new(r * 1.1f, length * 0.61f),
                ]);
        line.Add(new(r, end));
        var color = builder.Color;
        switch (gun.Muzzle)
        {
            case TankDesign.MuzzleForm.Collar:
                line.AddRange(
                    [
                        new(r * 1.35f, end), new(r * 1.35f, length), new(r * 0.62f, length), new(r * 0.5f, length - (r * 2)),
                        new(0, length - (r * 2)),
                    ]);
                break;
            case TankDesign.MuzzleForm.Brake or TankDesign.MuzzleForm.DoubleBrake:
                var chambers = gun.Muzzle == TankDesign.MuzzleForm.Brake ? 2 : 3;
                for (var i = 0; i < chambers; i++)
                {
                    var from = end + (i * muzzle / chambers);
                    var thick = r * (2.1f - (i * 0.2f));
                    line.AddRange(
                        [
                            new(thick * 0.8f, from), new(thick, from + (muzzle / chambers * 0.5f)),
                            new(r * 0.95f, from + (muzzle / chambers * 0.55f)), new(r * 0.95f, from + (muzzle / chambers * 0.98f)),
                        ]);
                }
                line.AddRange([new(r * 1.3f, length), new(r * 0.6f, length), new(r * 0.5f, length - (r * 2)), new(0, length - (r * 2))]);
                break;
            default:
                line.AddRange([new(r * 0.6f, length), new(r * 0.5f, length - (r * 2)), new(0, length - (r * 2))]);
                break;
        }
        var parts = line.Count;
        builder.Lathe([.. line], r > 0.08f ? 10 : 8, (part, _) => part >= parts - 3 ? 0.25f : 1);
        builder.Color = color;
    }

    /// <summary>The square that a decal covers on either side of the turret: its lower back corner (z and y), and its size in metres. Lies
    /// on the flat part of the wall, behind the smoke tubes; on a round turret it bends around three walls.</summary>
    private (Vector2 Corner, float Size) PlaceDecal()
    {
        var (turret, bevel) = (_design.Turret, TurretBevel + 0.01f);
        // On a cast turret, the decal bends over the round edge of the roof.
        var edge = MathF.Min(bevel, 0.06f);
        var (bottom, top) = (TurretFoot + edge, turret.Height - edge);
        var (back, front) = (float.MinValue, SmokeTubes.Z - 0.28f);
        foreach (var height in (ReadOnlySpan<float>)[bottom, top])
        {
            var wall = OutlineAt(height);
            var flat = turret.Form == TankDesign.TurretForm.Round ? (wall[1], wall[4]) : (wall[4], wall[5]);
            (back, front) = (MathF.Max(back, flat.Item2.Y + bevel), MathF.Min(front, flat.Item1.Y - bevel));
        }
        var size = MathF.Min(top - bottom, front - back);
        return (new((back + front - size) / 2, (bottom + top - size) / 2), size);
    }

    private Vector2 DecalUv(Vector3 place, Vector3 normal)
    {
        var (u, v) = ((place.Z - _decal.Corner.X) / _decal.Size, (place.Y - _decal.Corner.Y) / _decal.Size);
        // Coordinates of other walls lie far outside of the decal, so that no bevel between them and a cheek shows a strip of it. The
        // roof's follow from its height: a decal may bend over its edge.
        var isOnDecal = normal.X * MathF.Sign(place.X) >= 0.6f || normal.Y > 0.9f;
        return new(place.X > 0 ? u : 1 - u, isOnDecal ? v : normal.Y < -0.5f ? -9 : 9);
    }
}
