/*
 * Builds scenery of the various kinds from designs and checks the meshes, the colliders and the
 * simpler meshes for far views. The models come from the host's ModelKit; tests that ask the
 * physics world add the model to the current scene first, so that its colliders can be hit.
 * FindHoles does the one real calculation: it draws a mesh onto a grid and measures where its
 * inside shows. xUnit makes a new instance for each test case, so no scene or quality level
 * carries over to the next.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Tests.Models;

public sealed class SceneryTests : IDisposable
{
    private readonly Host _host = new(new ManualTime());

    public void Dispose() => _host.Dispose();

    [Fact]
    public void EverythingOnAMapIsSoundAndStopsWhatItShould()
    {
        var world = _host.Get<PhysicsWorld>();
        foreach (var type in Enum.GetValues<SceneryDesign.Kind>())
        {
            var thing = _host.Scenes.Current.Add(_host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = type, Seed = 3 }));
            var mesh = thing.Get<MeshRenderer>()!.Mesh!;
            Assert.All(mesh.Normals, n => Assert.Equal(1, n.Length(), 0.01f));
            Assert.InRange(mesh.Triangles.Length / 3, 20, 4000);
            Assert.InRange(mesh.Bounds.Min.Y, -1.2f, 0.1f);

            var near = new List<Collider>();
            // Bushes and reeds must have no Wall or ShortWall collider here; any other kind must
            // have at least one.
            world.OverlapSphere(new(0, 1, 0), 12, near, Layers.Mask(Layers.Wall, Layers.ShortWall));
            Assert.Equal(type is not (SceneryDesign.Kind.Bush or SceneryDesign.Kind.Reeds), near.Count > 0);
            // The ray runs along X at height 0.9 and heeds Wall alone. A fence or crate passes the
            // check above and still lets it by. Kinds in neither list below, such as Boat, are not
            // judged here.
            var stopsShells = world.RayCast(new(-30, 0.9f, 0), Vector3.UnitX, out _, mask: Layers.Mask(Layers.Wall));
            if (type is SceneryDesign.Kind.House or SceneryDesign.Kind.Tree or SceneryDesign.Kind.Rock or SceneryDesign.Kind.Haystack
                or SceneryDesign.Kind.Cart)
                Assert.True(stopsShells, type.ToString());
            if (type is SceneryDesign.Kind.Fence or SceneryDesign.Kind.Crate or SceneryDesign.Kind.Bush)
                Assert.False(stopsShells, type.ToString());
            // The next kind is added to the same scene, so this one's colliders must be gone
            // before that one is probed.
            thing.DestroyNow();
        }
    }

    [Theory]
    [InlineData(7, false)]
    [InlineData(27, true)]
    public void ShipsStopShellsAndBoatsDoNot(float length, bool stops)
    {
        _host.Scenes.Current.Add(_host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Boat, Length = length }));
        Assert.Equal(stops, _host.Get<PhysicsWorld>().RayCast(new(-30, 0.9f, 0), Vector3.UnitX, out _, mask: Layers.Mask(Layers.Wall)));
    }

    /// <summary>Back faces cast no shadow, so no hole may show a mesh's inside from any side.</summary>
    [Fact]
    public void NothingLetsTheSunThrough()
    {
        foreach (var type in Enum.GetValues<SceneryDesign.Kind>())
        {
            var mesh = _host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = type, Seed = 3 }).Get<MeshRenderer>()!.Mesh!;
            for (var turn = 0; turn < 360; turn += 45)
                // At the edge of thin parts, a cell may be missing due to rounding.
                Assert.True(FindHoles(mesh, Maths.Euler(17, turn, 0)) < 0.015f, $"{type} from {turn}°");
        }
    }

    /// <summary>Share of a mesh's silhouette in which only back faces are visible.</summary>
    private static float FindHoles(Mesh mesh, Quaternion view)
    {
        const float Cell = 0.08f;
        // Undoes the turn of the view, so the viewer looks along +Z and x and y alone make the
        // picture.
        var back = Quaternion.Inverse(view);
        var (fronts, insides) = (new HashSet<(int, int)>(), new HashSet<(int, int)>());
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (Seen(i), Seen(i + 1), Seen(i + 2));
            // A front's normal points at the viewer, towards -Z, which makes this product
            // negative: (0,0), (0,2), (2,0) gives 0 * 0 - 2 * 2 = -4.
            var cells = Cross(b - a, c - a) < 0 ? fronts : insides;
            var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            for (var x = (int)MathF.Ceiling(min.X); x <= max.X; x++)
            {
                for (var y = (int)MathF.Ceiling(min.Y); y <= max.Y; y++)
                {
                    var p = new Vector2(x, y);
                    // The three products share a sign when p is within the triangle, whichever way
                    // it winds. Zero fits both signs, so neighbours leave no gap along a shared
                    // edge.
                    var (u, v, w) = (Cross(b - a, p - a), Cross(c - b, p - b), Cross(a - c, p - c));
                    if ((u <= 0 && v <= 0 && w <= 0) || (u >= 0 && v >= 0 && w >= 0))
                        cells.Add((x, y));
                }
            }
        }
        // Depth is not compared: one front anywhere along the line of sight blocks the sun.
        // Removing those cells also keeps the sum below from counting a cell twice.
        insides.ExceptWith(fronts);
        return (float)insides.Count / (fronts.Count + insides.Count);

        Vector2 Seen(int corner)
        {
            var point = Vector3.Transform(mesh.Vertices[mesh.Triangles[corner]], back) / Cell;
            return new Vector2(point.X, point.Y);
        }

        static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void FromAfarFewerTrianglesShowTheSameShape(int quality)
    {
        _host.Get<Graphics>().Level = quality;
        foreach (var type in Enum.GetValues<SceneryDesign.Kind>())
        {
            var near = _host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = type, Seed = 3 }).Get<MeshRenderer>()!.Mesh!;
            var far = near.Lod!;
            // Equal counts pass, for a mesh that has nothing left to simplify.
            Assert.True(far.Triangles.Length <= near.Triangles.Length, type.ToString());
            Assert.InRange(Vector3.Distance(far.Bounds.Min, near.Bounds.Min), 0, far.LodError * 2);
            Assert.InRange(Vector3.Distance(far.Bounds.Max, near.Bounds.Max), 0, far.LodError * 2);
        }
    }

    /// <summary>An antenna is visible from much further away than its number of sides.</summary>
    [Fact]
    public void FromAfarAThinRodKeepsItsBody()
    {
        // The tolerance is over four times 0.012, so simplifying by it alone could flatten the
        // rod. The range fits a width of 2 * 0.012 = 0.024.
        var mesh = new MeshBuilder { Tolerance = 0.05f }.Rod(0.012f, 1.9f).ToMesh("Antenna");
        Assert.InRange(mesh.Vertices.Max(v => v.X) - mesh.Vertices.Min(v => v.X), 0.02f, 0.03f);
    }

    [Fact]
    public void SiblingsDifferAndTwinsShareTheirMesh()
    {
        var kit = _host.Get<ModelKit>();
        var (a, b, c) = (Tree(1), Tree(1), Tree(2));
        // Two designs with equal values yield the very same Mesh object, so changing one tree's
        // mesh would change its twin.
        Assert.Same(a, b);
        Assert.NotEqual(a.Vertices[^1], c.Vertices[^1]);

        Mesh Tree(int seed) =>
            kit.MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Tree, Seed = seed }).Get<MeshRenderer>()!.Mesh!;
    }
}
