/*
 * Searches paths on a floor of 100 by 100 whose top lies at height 0, among walls made of box
 * colliders. The constructor takes the map from the host and lays the floor; each test adds
 * obstacles with Box and then queries the map directly, with no call in between to rebuild it. One
 * NavigationPath is reused for the searches: a successful one overwrites its corners, a failed one
 * leaves them.
 */
using System.Numerics;
using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Tests.Navigation;

public sealed class NavigationTests : IDisposable
{
    private readonly Host _host = new(new ManualTime());
    private readonly NavigationMap _map;
    private readonly NavigationPath _path = new();

    public NavigationTests()
    {
        _map = _host.Get<NavigationMap>();
        Box(new(0, -0.5f, 0), new(100, 1, 100), Layers.Default);
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void AFreeWayIsStraight()
    {
        Assert.True(_map.FindPath(new(-40, 0.2f, -40), new(35, 0, 12), _path));
        // The start was given at height 0.2 and comes back on the floor.
        Assert.Equal([new(-40, 0, -40), new(35, 0, 12)], _path.Corners);
    }

    [Fact]
    public void PathsKeepTheirDistanceFromWalls()
    {
        // A wall with one gap, and a house behind it.
        Box(new(-25, 1, 0), new(50, 2, 1), Layers.Wall);
        // The first wall covers x from -50 to 0 and this one from 20 to 50, which leaves a gap of
        // 20.
        Box(new(35, 1, 0), new(30, 2, 1), Layers.ShortWall);
        Box(new(10, 3, 20), new(12, 6, 8), Layers.Wall).Object.LocalAngles = new(0, 30, 0);
        Assert.True(_map.FindPath(new(-20, 0, -20), new(10, 0, 40), _path));
        var physics = _host.Get<PhysicsWorld>();
        var near = new List<Collider>();
        for (var i = 1; i < _path.Corners.Count; i++)
        {
            for (var part = 0f; part <= 1; part += 0.02f)
            {
                // Samples each leg at about 50 points, raised by 1 to the middle of the walls'
                // height. The radius stays 0.3 below the clearance as tolerance.
                physics.OverlapSphere(
                    Vector3.Lerp(_path.Corners[i - 1], _path.Corners[i], part) + Vector3.UnitY,
                    _map.Clearance - 0.3f, near, Layers.Mask(Layers.Wall, Layers.ShortWall));
                Assert.Empty(near);
            }
        }
        // The straight line would be about 67 long, so the range allows only a modest detour.
        Assert.InRange(_path.Length, 70, 85);
        Assert.InRange(_path.Corners.Count, 3, 7);
    }

    [Fact]
    public void EndsOffTheGroundSnapAndWithoutAWayTheOldPathStays()
    {
        Box(new(0, 1, 0), new(100, 2, 1), Layers.Wall);
        Assert.True(_map.FindPath(new(0, 0, -1.5f), new(20, 0, -30), _path));
        // The wall's face is at z = -0.5, just 1 from the requested start, so the path begins
        // further away.
        Assert.InRange(_path.Corners[0].Z, -5, -3.5f);
        Vector3[] old = [.. _path.Corners];
        Assert.False(_map.FindPath(new(0, 0, -20), new(0, 0, 30), _path));
        // The floor ends at z = -50, so this goal has no ground near it.
        Assert.False(_map.FindPath(new(0, 0, -20), new(0, 0, -90), _path));
        Assert.Equal(old, _path.Corners);
    }

    [Fact]
    public void APlaceBesideAWallIsOnTheSideWhereOneDrives()
    {
        Box(new(0, 1, 0), new(100, 2, 1), Layers.Wall);
        // The place lies inside the wall, beyond its middle, yet the answer must be on the side of
        // the second argument.
        Assert.InRange(_map.FindReachable(new(0, 0, 0.4f), new(0, 0, -20))!.Value.Z, -6, -3);
        Assert.Null(_map.FindReachable(new(0, 0, 20), new(0, 0, -20)));
    }

    // A small nook has room for one tank; in a large one, paths can begin, but none leads out.
    [Theory]
    [InlineData(5)]
    [InlineData(7)]
    public void ThereIsAWayOutOfANook(float half)
    {
        // Four walls; the last one has a gap that is too narrow for a path.
        Box(new(-half, 1, 0), new(1, 2, 2 * half), Layers.Wall);
        Box(new(half, 1, 0), new(1, 2, 2 * half), Layers.Wall);
        Box(new(0, 1, half), new(2 * half, 2, 1), Layers.Wall);
        // Each piece is centred on a corner. For half = 5 they are 5 long and end at x = -2.5 and
        // 2.5; for 7 they are 9 long and end there too, so the gap is 5 wide in both cases.
        Box(new(-half, 1, -half), new((2 * half) - 5, 2, 1), Layers.Wall);
        Box(new(half, 1, -half), new((2 * half) - 5, 2, 1), Layers.Wall);
        Assert.True(_map.FindPath(new(0, 0, 0), new(0, 0, -30), _path));
        // The path starts outside the nook: for half = 5, between z = -11 and -7.
        Assert.InRange(_path.Corners[0].Z, -half - 6, -half - 2);
    }

    [Fact]
    public void ItNoticesWhatChangesAndAllocatesNothingOnceWarm()
    {
        var wall = Box(new(0, 1, 0), new(100, 2, 1), Layers.Wall);
        Assert.False(_map.FindPath(new(0, 0, -20), new(0, 0, 30), _path));
        wall.Object.Destroy();
        Assert.True(_map.FindPath(new(0, 0, -20), new(0, 0, 30), _path));

        Box(new(0, 1, 0), new(60, 2, 1), Layers.Wall);
        // The warm-up runs the same searches that are measured afterwards, so buffers have already
        // grown to the size needed.
        for (var i = 0; i < 3; i++)
            Find();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Find();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Find()
        {
            for (var i = 0; i < 20; i++)
                _map.FindPath(new(-20 + i, 0, -20), new(i, 0, 30), _path);
        }
    }

    private BoxCollider Box(Vector3 position, Vector3 size, int layer)
    {
        var item = new SceneObject { LocalPosition = position, Layer = layer };
        item.Add(new BoxCollider { Size = size });
        _host.Scenes.Current.Add(item);
        return item.Get<BoxCollider>()!;
    }
}
