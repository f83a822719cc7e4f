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
            world.OverlapSphere(new(0, 1, 0), 12, near, Layers.Mask(Layers.Wall, Layers.ShortWall));
            Assert.Equal(type is not (SceneryDesign.Kind.Bush or SceneryDesign.Kind.Reeds), near.Count > 0);
            var stopsShells = world.RayCast(new(-30, 0.9f, 0), Vector3.UnitX, out _, mask: Layers.Mask(Layers.Wall));
            if (type is SceneryDesign.Kind.House or SceneryDesign.Kind.Tree or SceneryDesign.Kind.Rock)
                Assert.True(stopsShells, type.ToString());
            if (type is SceneryDesign.Kind.Fence or SceneryDesign.Kind.Crate or SceneryDesign.Kind.Bush)
                Assert.False(stopsShells, type.ToString());
            thing.DestroyNow();
        }
    }

    [Fact]
    public void SiblingsDifferAndTwinsShareTheirMesh()
    {
        var kit = _host.Get<ModelKit>();
        var (a, b, c) = (Tree(1), Tree(1), Tree(2));
        Assert.Same(a, b);
        Assert.NotEqual(a.Vertices[^1], c.Vertices[^1]);

        Mesh Tree(int seed) =>
            kit.MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Tree, Seed = seed }).Get<MeshRenderer>()!.Mesh!;
    }
}
