/*
 * Examines the geometry of each tank design in the models folder, fitted to rising levels of
 * upgrades. The tests share one pattern: read a design, make a model, Fit it, then take the hull
 * and turret meshes and search them for faults. Where hull and turret are compared, the hull is
 * shifted by -TurretPlace, so that both use the turret's coordinates. The helpers at the end find
 * points on triangles and decals and test whether a triangle stands in the way of a view. Faults
 * are mostly gathered and reported together.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Garage;

/// <summary>Checks the tank models at all levels of upgrades: fittings are attached, and cover nothing important.</summary>
public sealed class TankPartsTests : HostTest
{
    /// <summary>Number of upgrade steps that together show each possible number of fittings.</summary>
    private const int Steps = 5;

    /// <summary>Largest gap in metres that isn't visible from the usual distance.</summary>
    private const float Gap = 0.015f;

    private static readonly string _folder = ContentFolder.Find("data/models")!;

    /// <summary>
    /// One case per file, named after it and sorted, so a design added to the folder is tested
    /// without a change here.
    /// </summary>
    public static TheoryData<string> Tanks =>
        [.. Directory.EnumerateFiles(_folder, "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)).Order()];

    [Theory]
    [MemberData(nameof(Tanks))]
    public void NothingHangsInTheAir(string name)
    {
        var (kit, loose) = (Host.Get<ModelKit>(), new List<string>());
        var tank = kit.MakeTank(Read(name), isForShow: true);
        // Includes both ends: with 5 steps the progress is 0, 0.2, 0.4, 0.6, 0.8 and 1 for the
        // five parts alike.
        for (var step = 0; step <= Steps; step++)
        {
            var part = step / (float)Steps;
            kit.Fit(tank, new(part, part, part, part, part));
            foreach (var mesh in MeshesOf(tank))
                loose.AddRange(MeshPiece.FindLoose(mesh, Gap).Select(piece => $"{mesh.Name}, step {step}: {piece}"));
        }
        Assert.True(loose.Count == 0, string.Join('\n', loose));
    }

    [Theory]
    [MemberData(nameof(Tanks))]
    public void NothingFlickers(string name)
    {
        // A set, because the same place may flicker at several levels. Places are written with two
        // decimals, so near-identical ones are reported once.
        var (kit, design, faults) = (Host.Get<ModelKit>(), Read(name), new HashSet<string>());
        var tank = kit.MakeTank(design, isForShow: true);
        for (var level = 0; level <= design.Levels; level++)
        {
            var part = level / (float)design.Levels;
            kit.Fit(tank, new(part, part, part, part, part));
            foreach (var mesh in MeshesOf(tank))
                faults.UnionWith(MeshFace.FindFlickering(mesh).Select(place => $"{mesh.Name}: {place:0.00}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [MemberData(nameof(Tanks))]
    public void LampsShineOutOfTheArmour(string name)
    {
        var design = Read(name);
        // The fitting is removed from a copy, since the complete design is still needed to build
        // the second hull.
        var bare = Copy(design);
        bare.Fittings.Remove(TankDesign.Fitting.Lamps);
        var others = MeshPiece.Split(BuildHull(bare)).ToList();
        // Lamps are the pieces that the hull without them lacks. Pieces are compared by their
        // text, as the two hulls are built separately. No point on a lamp's front may lie inside
        // another piece.
        var lamps = MeshPiece.Split(BuildHull(design))
            .ExceptBy(others.Select(static piece => $"{piece}"), static piece => $"{piece}");
        Assert.All(lamps, lamp => Assert.All(lamp.Front, point => Assert.DoesNotContain(others, other => other.Holds(point))));
    }

    /// <summary>The gun can point in all directions: nothing within its reach is as high on the hull as the barrel.</summary>
    [Theory]
    [MemberData(nameof(Tanks))]
    public void TheGunSweepsOverTheHull(string name)
    {
        const int points = 6;
        var (kit, design, faults) = (Host.Get<ModelKit>(), Read(name), new List<string>());
        var tank = kit.MakeTank(design, isForShow: true);
        for (var step = 0; step <= Steps; step++)
        {
            var part = step / (float)Steps;
            kit.Fit(tank, new(part, part, part, part, part));
            // Read again after each Fit, as upgrades may move the muzzle. Its Z is the reach of
            // the gun, measured from the turret's place.
            var muzzle = tank.Muzzle.LocalPosition;
            // Hull points closer to the turret's axis than the muzzle are within reach. There must
            // be at least one, because MaxBy throws on an empty sequence of structs.
            var highest = TrianglesOf(MeshesOf(tank)[0], -design.TurretPlace).SelectMany(wall => PointsOn(wall, points))
                .Where(point => new Vector2(point.X, point.Z).Length() < muzzle.Z).MaxBy(static point => point.Y);
            // Compares with the underside of the barrel, whose radius grows by up to a fifth: 0.1
            // counts as 0.12 at full upgrade. The message adds TurretPlace to give the place on
            // the hull.
            if (highest.Y > muzzle.Y - (design.Gun.Radius * (1 + (0.2f * part))))
                faults.Add($"step {step}: {highest + design.TurretPlace:0.00}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A decal is completely visible, from the side and as the tank stands in the garage.</summary>
    [Theory]
    [MemberData(nameof(Tanks))]
    public void NothingCutsOrCoversADecal(string name)
    {
        const int points = 6;
        var (kit, faults) = (Host.Get<ModelKit>(), new HashSet<string>());
        var tank = kit.MakeTank(Read(name), isForShow: true);
        for (var step = 0; step <= Steps; step++)
        {
            var part = step / (float)Steps;
            kit.Fit(tank, new(part, part, part, part, part));
            var (hull, turret) = (MeshesOf(tank)[0], MeshesOf(tank)[1]);
            var walls = TrianglesOf(hull, -tank.Design.TurretPlace).Concat(TrianglesOf(turret, default)).ToList();
            // The sides are the signs of X: the decal is looked for on both flanks of the turret.
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var i = 0; i < points * points; i++)
                {
                    // Spreads 6 * 6 points over the decal just inside its edges: from 0.1 / 5.2 =
                    // 0.02 to 5.1 / 5.2 = 0.98.
                    var at = new Vector2((i % points) + 0.1f, (i / points) + 0.1f) / (points - 0.8f);
                    // No place means that the mesh doesn't show this point of the decal. Otherwise
                    // a wall may stand in the way straight from the side or at a slant; both
                    // directions have a length of about 1.
                    if (FindOnDecal(turret, at, side) is not { } place)
                        faults.Add($"step {step}: cut at {at:0.0}");
                    else if (walls.Any(
                        wall => IsBefore(wall, place, new(side, 0, 0)) || IsBefore(wall, place, new(side * 0.83f, 0, 0.56f))))
                        faults.Add($"step {step}: covered at {at:0.0}");
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The outermost place that shows this point of the decal: a bevel far from the wall may have a trace of it.</summary>
    private static Vector3? FindOnDecal(Mesh turret, Vector2 at, int side)
    {
        Vector3? found = null;
        for (var i = 0; i < turret.Triangles.Length; i += 3)
        {
            var (a, b, c) = (turret.Triangles[i], turret.Triangles[i + 1], turret.Triangles[i + 2]);
            // Uvs2 holds the coordinates on the decal. The point is expressed as from + u * right
            // + v * up, and the same u and v then give the place in space.
            var (from, right, up) = (turret.Uvs2[a], turret.Uvs2[b] - turret.Uvs2[a], turret.Uvs2[c] - turret.Uvs2[a]);
            var area = Cross(right, up);
            // With from at 0, right (1, 0) and up (0, 1), the point (0.25, 0.5) gives u = 0.25 and
            // v = 0.5. A triangle without area on the decal gives infinity or NaN, which the test
            // below rejects.
            var (u, v) = (Cross(at - from, up) / area, Cross(right, at - from) / area);
            var place = turret.Vertices[a] + (u * (turret.Vertices[b] - turret.Vertices[a]))
                + (v * (turret.Vertices[c] - turret.Vertices[a]));
            // Accepts points inside the triangle or on its edge. The first must lie beyond the
            // middle of the turret on the wanted side, and later ones further out than the one
            // found.
            if (u >= 0 && v >= 0 && u + v <= 1 && place.X * side > (found?.X ?? 0) * side)
                found = place;
        }
        return found;

        static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
    }

    /// <summary>
    /// Follows a ray from the place along the way and tells whether it hits the triangle, by the
    /// Möller-Trumbore method. The way should have a length near 1, since the distance is measured
    /// in multiples of it.
    /// </summary>
    private static bool IsBefore((Vector3 A, Vector3 B, Vector3 C) wall, Vector3 place, Vector3 way)
    {
        // Hits nearer than this don't count, because the wall that bears the decal is itself among
        // the walls and is hit at about 0.
        const float touching = 0.005f;
        var (right, up) = (wall.B - wall.A, wall.C - wall.A);
        var across = Vector3.Cross(way, up);
        var area = Vector3.Dot(right, across);
        // The ray runs parallel to the triangle, or the triangle has no area; dividing by this
        // would give no usable result.
        if (MathF.Abs(area) < 1e-9f)
            return false;
        var (from, turned) = (place - wall.A, Vector3.Cross(place - wall.A, right));
        var (u, v) = (Vector3.Dot(from, across) / area, Vector3.Dot(way, turned) / area);
        // u and v place the hit within the triangle, and the last term is its distance. Triangles
        // behind the place give a negative one and are ignored.
        return u >= 0 && v >= 0 && u + v <= 1 && Vector3.Dot(up, turned) / area > touching;
    }

    /// <summary>
    /// Spreads a grid over the triangle, corners and edges included: a count of 6 gives 6 + 5 + 4 +
    /// 3 + 2 + 1 = 21 points. The count must be at least 2, as 1 would divide zero by zero.
    /// </summary>
    private static IEnumerable<Vector3> PointsOn((Vector3 A, Vector3 B, Vector3 C) wall, int count) =>
        from i in Enumerable.Range(0, count)
        from j in Enumerable.Range(0, count - i)
        let steps = count - 1f
        select wall.A + ((wall.B - wall.A) * (i / steps)) + ((wall.C - wall.A) * (j / steps));

    /// <summary>
    /// Three indices in a row make a triangle; its corners are moved by the given offset.
    /// </summary>
    private static IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> TrianglesOf(Mesh mesh, Vector3 at) => mesh.Triangles.Chunk(3)
        .Select(corners => (mesh.Vertices[corners[0]] + at, mesh.Vertices[corners[1]] + at, mesh.Vertices[corners[2]] + at));

    /// <summary>
    /// The hull is built with its parts fully upgraded, so that fittings which come with upgrades
    /// are there too.
    /// </summary>
    private Mesh BuildHull(TankDesign design)
    {
        var tank = Host.Get<ModelKit>().MakeTank(design, isForShow: true);
        Host.Get<ModelKit>().Fit(tank, new(1, 1, 1, 1, 1));
        return MeshesOf(tank)[0];
    }

    /// <summary>
    /// Writing and reading it back gives a separate object, so changes to its fittings don't reach
    /// the argument.
    /// </summary>
    private static TankDesign Copy(TankDesign design) => Json.Read<TankDesign>(Json.Write(design))!;

    private static TankDesign Read(string name) =>
        Json.Read<TankDesign>(Json.Parse(File.ReadAllBytes(Path.Combine(_folder, $"{name}.json"))))!;

    /// <summary>
    /// Callers rely on the order: the hull is at 0, the turret at 1. They ask again after each Fit
    /// instead of keeping the meshes.
    /// </summary>
    private static Mesh[] MeshesOf(TankModel tank) => [tank.HullRenderer.Mesh!, tank.Turret.Get<MeshRenderer>()!.Mesh!];
}
