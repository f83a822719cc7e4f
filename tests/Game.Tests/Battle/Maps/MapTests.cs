/*
 * Checks the maps that ship with the game, and how map files are read, painted and turned into a
 * scene. The large theory loads one map per run, adds it to the scene as a BattleMap, and then
 * asks the physics and the navigation whether tanks can enter, hide and reach what matters. The
 * smaller tests write their maps inline, so that the expected faults, paths and positions can be
 * worked out by hand. A fresh host per test keeps the scenes apart, and Dispose ends it.
 */
using System.Text;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle.Maps;

public sealed class MapTests : IDisposable
{
    private readonly Host _host = new(new ManualTime());

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// One case per map file, so a new file in the folder is tested without a change here.
    /// </summary>
    public static IEnumerable<object[]> Files =>
        Directory.EnumerateFiles(ContentFolder.Find("maps")!, "*.json").Select(file => Path.GetFileNameWithoutExtension(file))
            .Where(static file => file != Staged).Select(file => new object[] { file });

    /// <summary>This map has no spawn points, since its scene places the tanks.</summary>
    private const string Staged = "farm-road";

    // Bots get stuck where no path leads, and a tank must not be shot at right after its spawn.
    [Theory]
    [MemberData(nameof(Files))]
    public void EveryMapCanBePlayed(string file)
    {
        // The order matters: the content has to be open and the kind registered before the store
        // can find the map, and the spawn points exist in the scene only after the BattleMap is
        // added.
        InstalledContent.Open(_host);
        _host.Get<AssetStore>().Register(MapDesign.Kind);
        var map = _host.Get<AssetStore>().Find<MapDesign>(file);
        Assert.NotNull(map);
        _host.Scenes.Current.Add(new BattleMap(map));

        var points = _host.Scenes.FindAll<TankSpawnPoint>();
        var teams = points.ToLookup(point => point.Team);
        Assert.True(
            teams[GameTeam.A].Count() >= 6 && teams[GameTeam.A].Count() == teams[GameTeam.B].Count(),
            "the teams have too few spawn points, or not as many");
        Assert.True(teams[GameTeam.None].Count() >= 10, "there are too few spawn points for everybody");
        // Each entry of team A is paired with each of team B, so a single open line between the
        // two sides fails the map.
        foreach (var (a, b) in teams[GameTeam.A].SelectMany(a => teams[GameTeam.B].Select(b => (a.Object.Position, b.Object.Position))))
            Assert.True(IsHidden(a, b), $"whoever enters at {a} looks at {b}");
        // Without teams any two points can be in use together. Behind a wall 28 m between them is
        // enough, in plain view it takes more than 40 m: two points 35 m apart pass only if a wall
        // stands between them.
        foreach (var (a, b) in teams[GameTeam.None].SelectMany(
            a => teams[GameTeam.None].Where(b => b != a).Select(b => (a.Object.Position, b.Object.Position))))
            Assert.True(Vector3.Distance(a, b) > (IsHidden(a, b) ? 28 : 40), $"whoever enters at {a} is too near to {b}");
        var info = Utils.FindTypeTag<MapInfo>()!;
        var (navigation, path) = (_host.Get<NavigationMap>(), new NavigationPath());
        var drops = _host.Scenes.FindAll<ItemSpawnPoint>();
        // There have to be more places than items lying about at once, so that a free one is left
        // for the next drop.
        Assert.True(drops.Count(drop => !drop.IsOffline) > info.MaxItems, "there are too few places for parachutes");
        Assert.Contains(drops, drop => drop.IsOffline);
        // Whatever a tank has to reach, on one list. The conquest position is flat, so its Y
        // becomes the Z of the scene.
        Vector3[] places =
        [
            .. points.Select(point => point.Object.Position), .. drops.Select(drop => drop.Object.Position),
            info.FlagBaseA!.Position, info.FlagBaseB!.Position, new Vector3(info.ConquestPosition.X, 0, info.ConquestPosition.Y),
        ];
        Assert.All(places, place => Assert.True(navigation.IsFree(place), $"no tank has room at {place}"));
        // All paths start at the first spawn point, so places in separate parts of the map can't
        // all pass. The last corner has to be the place itself, since a path that ends nearby
        // wouldn't do.
        Assert.All(places, place => Assert.True(
            navigation.FindPath(places[0], place, path) && path.Corners[^1] == place with { Y = 0 },
            $"no way leads from {places[0]} to {place}"));

        Assert.All(
            points,
            point => Assert.True(
                FreeWay(point.Object.Position, point.Object.Forward) >= 12, $"whoever enters at {point.Object.Position} looks at a wall"));
        // The sides mirror each other, or one is the other turned by 180°. Having to turn first costs a team a second.
        foreach (var (a, b) in teams[GameTeam.A].SelectMany(a => teams[GameTeam.B].Select(b => (a.Object, b.Object))))
        {
            // The first factor mirrors X, the second turns the map by half: (10, 0, 5) belongs to
            // (-10, 0, 5) or to (-10, 0, -5). Pairs that match neither way are passed over. The
            // positions are compared exactly, the directions with a small tolerance.
            foreach (var side in new[] { new Vector3(-1, 1, 1), new Vector3(-1, 1, -1) }.Where(side => a.Position * side == b.Position))
            {
                Assert.True(
                    Vector3.Distance(a.Forward * side, b.Forward) < 0.01f,
                    $"whoever enters at {a.Position} looks another way than opposite, at {b.Position}");
            }
        }
        Assert.All(points, point => Assert.False(IsInWall(point.Object), $"whoever enters at {point.Object.Position} stands in a wall"));

        Assert.Equal(map.Size, info.MapSize);
        Assert.Equal(map.Size.X / map.Size.Y, info.MinimapImage!.Width / info.MinimapImage.Height, 0.01f);
    }

    /// <summary>Distance in metres that a tank can drive straight ahead, up to 60.</summary>
    private float FreeWay(Vector3 from, Vector3 way)
    {
        var (navigation, free) = (_host.Get<NavigationMap>(), 0f);
        // Looks one metre further at a time, so a blocked first metre gives 0. The direction has
        // to have length 1 for the count to be in metres.
        while (free < 60 && navigation.IsFree(from + (way * (free + 1))))
            free++;
        return free;
    }

    /// <summary>Whether the largest tank overlaps a wall.</summary>
    private bool IsInWall(SceneObject place)
    {
        var (physics, walls) = (_host.Get<PhysicsWorld>(), new List<Collider>());
        var tank = new BoxCollider { Center = Vector3.UnitY, Size = new(3.95f, 1.6f, 7.3f), IsTrigger = true };
        _host.Scenes.Current.Add(tank);
        // The sphere only gathers candidates. Its radius has to cover the box in any rotation: the
        // upper corners lie about 4.5 m from the place, from 1.975 to the side, 1.8 up and 3.65
        // ahead. FindWayOut then tells whether the box really overlaps a wall.
        physics.OverlapSphere(place.Position, 5, walls, Layers.Mask(Layers.Wall, Layers.ShortWall));
        return walls.Exists(wall => physics.FindWayOut(tank, place.Position, place.Rotation, wall, out _, out _));
    }

    /// <summary>
    /// The ray starts 1.4 m above the ground and ends at the distance of b, so walls behind b don't
    /// count. Short walls are left out of the mask and hide nobody.
    /// </summary>
    private bool IsHidden(Vector3 a, Vector3 b) => _host.Get<PhysicsWorld>().RayCast(
        a with { Y = 1.4f }, b - a, out _, Vector3.Distance(a, b), Layers.Mask(Layers.Wall));

    [Fact]
    public void FaultsAreToldAllAtOnceWithTheirPlace()
    {
        // Several faults in one text show that reading goes on after the first. They include an
        // unknown type, a line with a single point, a misspelt key and a point with one number.
        var text = """
            {
              "size": [120, 20],
              "things": [{ "type": "Castle", "at": [1, 2] }, { "type": "Wall", "along": [[0, 0]], "hight": 3 }],
              "paint": [{ "type": "Road", "width": 5, "points": [[0, 0], [5]] }],
              "spawns": [{ "team": "A", "at": [70, 0] }]
            }
            """;
        var faults = Assert.Throws<RecordException>(() => MapDesign.Read("hill", Encoding.UTF8.GetBytes(text))).Faults;
        string[] places = ["size", "things[0].type", "things[1].along", "things[1].hight", "paint[0].points[1]", "spawns[0].at", "spawns"];
        // A fault reads as file, place and reason with ": " between them, so the second piece is
        // the place. Both lists are sorted, which leaves the order of the faults open.
        Assert.Equal(places.Order(), faults.Select(fault => fault.Split(": ")[1].Replace("map.", "")).Order());
        Assert.All(faults, fault => Assert.StartsWith("maps/hill.json: ", fault));
    }

    /// <summary>The installed map's pictures are painted in advance. A downloaded bundle may have a newer version, which needs new
    /// ones.</summary>
    [Fact]
    public void WhatWasPaintedAheadServesForTheSameMapOnly()
    {
        const string File = """{ "spawns": [{ "at": [0, 10] }] }""";
        using var _ = _host.Enter();
        MapPictures.PaintAhead("brook", File);
        var map = MapDesign.Read("brook", Encoding.UTF8.GetBytes(File));
        Assert.Same(_host.Find<MapPictures>(), MapPictures.Of(map, File));
        // The map and its name stay the same here. Only the text differs, by the spawn point's 12
        // instead of 10, and that is enough to need other pictures.
        Assert.NotSame(_host.Find<MapPictures>(), MapPictures.Of(map, File.Replace("10", "12")));
    }

    [Fact]
    public void TanksCrossABrookWhereAWayLeadsThroughAndShellsAnywhere()
    {
        // The brook runs along Z = 0 through the whole width, and the road crosses it at X = 20
        // with a width of 6, so it covers X from 17 to 23.
        var map = MapDesign.Read("brook", """
            {
              "paint": [
                { "type": "Water", "width": 5, "points": [[-60, 0], [60, 0]] },
                { "type": "Road", "width": 6, "points": [[20, -40], [20, 40]] }
              ],
              "spawns": [{ "at": [0, 10] }]
            }
            """u8.ToArray());
        _host.Scenes.Current.Add(new BattleMap(map));
        var path = new NavigationPath();
        // Start and goal face each other across the water at X = -40, so the straight way is
        // barred and the path has to go round by the road.
        Assert.True(_host.Get<NavigationMap>().FindPath(new(-40, 0, -20), new(-40, 0, 20), path));
        Assert.Contains(path.Corners, corner => MathF.Abs(corner.X - 20) < 3);
        var physics = _host.Get<PhysicsWorld>();
        // At 1.2 m nothing but short walls may be in the way of a shell. The ray below, at 0.5 m,
        // has to hit one, or nothing would hold the tanks back.
        Assert.False(physics.RayCast(new(-40, 1.2f, -20), Vector3.UnitZ, out _, 1000, ~Layers.Mask(Layers.ShortWall)));
        Assert.True(physics.RayCast(new(-40, 0.5f, -20), Vector3.UnitZ, out _, 1000, Layers.Mask(Layers.ShortWall)));
    }

    [Fact]
    public void RowsAreFittedEndToEndAndTwinsStandOpposite()
    {
        // Two pieces of length 10 fill the 20 m, so their centres are at 5 and 15.
        var wall = new MapThing { Type = Engine.Models.SceneryDesign.Kind.Wall, Along = [new(0, 0), new(0, 20)], Seed = 0 };
        Assert.Equal([(0f, 5f, 10f), (0f, 15f, 10f)], wall.Places().Select(p => (p.At.X, p.At.Y, p.Design.Length)));
        var trees = new MapThing
        {
            Type = Engine.Models.SceneryDesign.Kind.Tree, Along = [new(4, 0), new(10, 0)], Step = 3, Seed = 0, Twin = true,
        };
        // A step of 3 from 4 to 10 gives 4, 7 and 10, and the twins have the opposite sign.
        // Sorting leaves open whether a twin follows its tree directly.
        Assert.Equal([-10, -7, -4, 4, 7, 10], trees.Places().Select(p => p.At.X).Order());
    }
}
