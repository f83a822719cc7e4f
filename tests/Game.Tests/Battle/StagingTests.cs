/*
 * Checks what a map can stage: props and tanks that follow waypoints, volumes and events that
 * answer to a tank, loose things, gates, birds, and scenes with their own tanks. Most tests put
 * objects into the scene of a Battlefield, drive a tank along Z by giving its direction before
 * each step, and look at what was logged or where things ended up. The staged battle instead runs
 * a host and clock of its own, as it needs the whole start of an offline battle. Loops that wait
 * for an event have a limit of steps, so a failure ends in an assertion and not in an endless
 * test.
 */
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Battle.Unused;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Battle;

public sealed class StagingTests : IDisposable
{
    private readonly Battlefield _field = new();

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(3, 0.5f, false, 5)]
    [InlineData(2, 0.5f, false, 2)]
    [InlineData(1, 0.5f, false, 0)]
    // Ten metres with a point every 30 cm, and the last point.
    [InlineData(3, 0.3f, true, 35)]
    public void AWayRunsThroughItsPoints(int points, float step, bool uniform, int expected)
    {
        // Points 5 units apart on a line, so three of them make a way of 10. Uniform points every
        // 0.3 are 34, from 0 to 9.9, and the end makes 35.
        var line = Enumerable.Range(0, points).Select(i => new Vector3(0, 0, 5 * i)).ToList();
        var way = SplineUtils.GenerateSplinePoints(line, step, uniform);
        Assert.Equal(expected, way.Length);
        // The way must end exactly at the last point given. A single point makes no way at all,
        // and LastOrDefault then gives the zero vector.
        Assert.Equal(points > 1 ? line[^1] : default, way.LastOrDefault());
    }

    [Theory]
    [InlineData(FollowPath.PlayMode.Once, 1)]
    [InlineData(FollowPath.PlayMode.Loop, 3)]
    [InlineData(FollowPath.PlayMode.PingPong, 3)]
    public void APropMovesAlongItsWay(FollowPath.PlayMode mode, int ends)
    {
        var told = new List<string>();
        var prop = new SceneObject("Cart");
        // Nothing carries the cart in this test, so gravity would pull it off its way.
        prop.Add(new RigidBody { UseGravity = false });
        var mover = prop.Add(new FollowPath
        {
            Mode = mode, MoveOnStart = true, OnEndPath = () => told.Add("end"),
            Waypoints =
            [
                new(),
                new() { Point = new(0, 0, 4), WaitTime = 1, OnArrive = () => told.Add("middle") },
                new() { Point = new(4, 0, 4) },
            ],
        });
        mover.SetSpeed(4);
        _field.Host.Scenes.Current.Add(prop);
        // At speed 4 the first 4 units take about a second, and the wait there another. After 1.6
        // seconds the cart should therefore still stand at the middle point.
        _field.StepSeconds(1.6f);
        Assert.Equal(["middle"], told);
        Assert.InRange(prop.Position.Z, 2, 4.6f);
        _field.StepSeconds(10);
        Assert.True(told.Count(t => t == "end") >= ends, string.Join(" ", told));
        // Once must tell of its end exactly one time, however long the test goes on. The other
        // modes have come to an end at least three times by now.
        Assert.Equal(mode == FollowPath.PlayMode.Once, told.Count(t => t == "end") == 1);
    }

    [Fact]
    public void ATankDrivesItsWayAndFiresOnCue()
    {
        // The slab is 2 high and centred at -1, so its top is the ground at height 0.
        _field.Wall(new Vector3(0, -1, 0), new Vector3(120, 2, 120), Layers.Default);
        var tank = _field.Place(Vector3.Zero);
        var (arrived, shots, ended) = (0, 0, false);
        tank.EventFired += (_, _) => shots++;
        var driver = tank.Object.Add(new FollowPathTankController
        {
            MoveOnStart = true, OnEndPath = () => ended = true,
            Waypoints = [new() { Point = new(0, 0, 15), OnArrive = () => arrived++ }, new() { Point = new(20, 0, 15), WaitTime = 1 }],
        });
        _field.Step();
        // There are only two waypoints, so this index is out of range. The tank must keep to its
        // way all the same and pass the first point once.
        driver.MoveToWaypoint(7);
        for (var i = 0; i < 900 && !ended; i++)
            _field.Step();
        Assert.Equal((true, 1), (ended, arrived));
        Assert.True(Vector3.Distance(tank.Object.Position, new Vector3(20, 0, 15)) < 5);
        // Angles turn from +Z towards +X, so +X is 90 degrees and the -X asked for here is 270.
        driver.TurretToDirection(new Vector2(-1, 0));
        driver.Fire(true);
        _field.StepSeconds(4);
        // Four seconds leave time for the turret to come round and for the gun to fire; one degree
        // of error is allowed.
        Assert.Equal(270, tank.TurretTransform.Angles.Y, 1f);
        Assert.True(shots > 0);
    }

    [Fact]
    public void AMapAnswersToTheFirstTankThatComes()
    {
        var log = new List<string>();
        // The delayed event comes first in the list, so the log shows that the order follows the
        // delays and not the list.
        var trigger = new MapEventTrigger { Once = true, Events = [new Noted(log) { Delay = 0.5f }, new Noted(log)] };
        trigger.Object.Add(new BoxCollider { Size = new Vector3(4, 2, 4) });
        // The events are listed in the trigger and are also components of its object; both are set
        // up before the object joins the scene.
        foreach (var item in trigger.Events)
            trigger.Object.Add(item);
        trigger.Object.Position = new Vector3(0, 1, 12);
        _field.Host.Scenes.Current.Add(trigger.Object);
        var tank = _field.Place(Vector3.Zero, isPlayer: true);
        // Stops at the first entry, when the tank has just reached the box, which begins at Z 10.
        // The event with a delay of half a second can't have run yet.
        for (var i = 0; i < 90 && log.Count == 0; i++)
        {
            tank.MoveDirection(Vector2.UnitY);
            _field.Step();
        }
        Assert.Equal(["after 0 s"], log);
        // A second tank appears inside the box while the delayed event is still waiting. As the
        // trigger works once, it must not add entries of its own.
        _field.Place(new Vector3(0, 0, 12));
        _field.StepSeconds(1);
        Assert.Equal(["after 0 s", "after 0.5 s"], log);
    }

    [Fact]
    public void AVolumeTellsWhoComesAndGoes()
    {
        var (tank, told) = (_field.Place(Vector3.Zero, isPlayer: true), new List<string>());
        var chassis = tank.GetBelow<BoxCollider>()!;
        // Three volumes share one place and differ only in whom they answer to. The last one waits
        // for a wall that stands far away, so it must stay silent.
        Add("anybody", null);
        Add("the tank", chassis);
        Add("somebody else", _field.Wall(new(40, 0, 40), Vector3.One));
        for (var i = 0; i < 150; i++)
        {
            tank.MoveDirection(Vector2.UnitY);
            _field.Step();
        }
        // Sorted, because the order in which two volumes notice the same tank doesn't matter. The
        // exact list also shows that each tells of coming and going only once.
        Assert.Equal(["anybody in", "anybody out", "the tank in", "the tank out"], told.Order());

        void Add(string name, Collider? only)
        {
            var volume = new SceneObject("Volume") { Position = new(0, 1, 12) };
            volume.Add(new BoxCollider { Size = new(4, 2, 4) });
            volume.Add(new EnterTriggerEvent { Only = only, Entered = () => told.Add($"{name} in"), Left = () => told.Add($"{name} out") });
            _field.Host.Scenes.Current.Add(volume);
        }
    }

    // Loose objects on a map don't stop a tank, and fall over.
    [Fact]
    public void ATankKnocksOverWhatIsLoose()
    {
        var map = MapDesign.Read("yard", """
            { "things": [{ "type": "Barrel", "at": [0, 20], "loose": true }], "spawns": [{ "at": [0, 10] }] }
            """u8.ToArray());
        _field.Host.Scenes.Current.Add(new BattleMap(map));
        var tank = _field.Place(Vector3.Zero, isPlayer: true);
        var barrel = _field.Host.Scenes.FindAll<RigidBody>().First(body => body.Object.Name == "Barrel").Object;
        // Gives the barrel a second to settle. It must stand upright in its place first, or its
        // fall below would prove nothing about the tank.
        _field.StepSeconds(1);
        Assert.True(barrel.Up.Y > 0.99f && Vector3.Distance(barrel.Position, new Vector3(0, 0, 20)) < 0.1f, $"{barrel.Position}");
        for (var i = 0; i < 150; i++)
        {
            tank.MoveDirection(Vector2.UnitY);
            _field.Step();
        }
        // Well past the barrel at 20, so it hasn't stopped the tank.
        Assert.True(tank.Object.Position.Z > 26);
        // Either tipped by more than about 25 degrees or pushed along by more than one unit. How
        // it falls is left open, but the next check keeps it from sinking into the ground or
        // flying off.
        Assert.True(barrel.Up.Y < 0.9f || barrel.Position.Z > 21, $"{barrel.Position} {barrel.Up}");
        Assert.InRange(barrel.Position.Y, -0.5f, 3);
    }

    // A tutorial scene brings its own tanks: neither bots nor the player's tank are added.
    [Fact]
    public void AStagedBattleHasTheTanksOfItsScene()
    {
        var time = new ManualTime();
        using var host = new Host(time, seed: 3);
        using var _ = host.Enter();
        var (data, manager) = (GameData.Current, App.NetworkManager);
        var play = data.TutorialBattle;
        // The scene is registered under the id of the tutorial's map before the battle starts, so
        // that the battle finds these tanks there. The second gets no team and is expected in B.
        host.Scenes.Register(play.MapSceneData.MapScene!.Guid!, scene =>
        {
            OfflineMatch.MakePlain(scene);
            Stage(scene, new SceneTank(data.Tanks[0], "Corporal Finch") { Team = GameTeam.A }, -30);
            Stage(scene, new SceneTank(data.Tanks[1], "The Other") { EnableAI = true, DontRespawn = true }, 30);
        });
        InstalledContent.Open(host);
        OfflineBattle.Start(host, new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default), play);
        for (var i = 0; i < 400; i++)
        {
            // The clock only moves by hand, so each round advances it by one physics step before
            // the host runs.
            time.Advance(Clock.PhysicsDelta);
            host.Step();
        }
        Assert.Equal(
            [("Corporal Finch", GameTeam.A), ("The Other", GameTeam.B)],
            manager.SpawnedOnClient.Select(tank => (tank.UserProfile!.Nickname, tank.Team)));
        // Even the tank with an AI counts neither as a bot nor as a user: it belongs to the scene.
        Assert.All(manager.SpawnedOnServer.Values, client => Assert.Equal((false, UniqueId.Empty), (client.IsBot, client.UserId)));
        Assert.Null(manager.LocalController);
        // The first tank waits for its cues, the second one is driven by a bot.
        var places = manager.SpawnedOnClient.Select(tank => tank.Object.Position).ToList();
        Assert.Equal(-30, places[0].Z, 0.1f);
        Assert.True(Vector3.Distance(places[1], new(20, 0, 30)) > 5);

        // Puts an inactive tank into the scene, already carrying the SceneTank that says who
        // drives it and for which team.
        static void Stage(Scene scene, SceneTank staged, float z)
        {
            var tank = staged.TankData.Prefab!.Make();
            tank.Active = false;
            tank.Position = new(20, 0, z);
            tank.Add(staged);
            scene.Add(tank);
        }
    }

    [Fact]
    public void GatesOpenAndBirdsFlyUpForATank()
    {
        var map = _field.Host.Scenes.Current.Add(new BattleMap(MapDesign.Read("road", """
            { "gates": [{ "at": [-4, 30], "turn": 90, "length": 8 }], "flocks": [{ "at": [0, 50] }], "spawns": [{ "at": [0, 10] }] }
            """u8.ToArray())));
        var tank = _field.Place(Vector3.Zero, isPlayer: true);
        // First throws if no object has a boom, so the gate is known to exist before the drive
        // starts.
        var boom = _field.Host.Scenes.Current.Roots.Select(root => root.Find("Boom")).First(found => found != null)!;
        var birds = map.GetAllBelow<ParticleEffect>().Single(effect => effect.Name == "Birds");
        var (wasOpen, steps) = (false, 0);
        while (tank.Object.Position.Z < 48 && steps++ < 600)
        {
            // The birds sit at 50 and must not fly up while the tank is more than 12 units away.
            Assert.False(birds.IsAlive && tank.Object.Position.Z < 38);
            tank.MoveDirection(Vector2.UnitY);
            _field.Step();
            // Remembers that the boom was raised at some moment, since it is down again when the
            // loop ends. Below 0.4 it is tilted by more than 66 degrees.
            wasOpen |= boom.Up.Y < 0.4f;
        }
        _field.StepSeconds(1);
        Assert.Equal((true, true), (wasOpen, birds.IsAlive));
        Assert.True(boom.Up.Y > 0.95f);
    }

    /// <summary>
    /// An event that writes its own delay into the list of the test. It notes the value that was
    /// set, not the time that really passed.
    /// </summary>
    private sealed class Noted(List<string> log) : MapEvent
    {
        /// <summary>
        /// The invariant culture keeps 0.5 from being written with a comma on some systems, which
        /// would break the comparison.
        /// </summary>
        protected override void RunMapEvent(SceneObject tank, float velocity) =>
            log.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"after {Delay} s"));
    }
}
