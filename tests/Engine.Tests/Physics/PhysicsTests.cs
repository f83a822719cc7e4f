/*
 * Exercises PhysicsWorld through scene objects: rays, spheres, ways out of an overlap, contact
 * reports and the motion of bodies. Queries answer at once from the current poses, whereas reports
 * and motion need Step, which advances the clock by 1/30 s and then steps the host. Box and Tank
 * build the objects. Listener components write what they are told into one shared log, which Taken
 * returns and empties, so each assertion covers only what happened since the last one. The test
 * for allocations builds its own hosts.
 */
using System.Numerics;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Tests.Physics;

public sealed class PhysicsTests : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _host;
    private readonly PhysicsWorld _world;
    private readonly List<string> _log = [];

    public PhysicsTests()
    {
        _host = new Host(_time);
        _world = _host.Get<PhysicsWorld>();
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void RaysSeePosesLayersAndDestructionAtOnce()
    {
        var near = Box("near", new(0, 0, 10), new(2, 2, 2), Layers.Tank);
        var far = Box("far", new(0, 0, 20), new(2, 2, 2), Layers.Wall);
        // Nearer to the start than the other two, but the ray must pass through a trigger.
        Box("trigger", new(0, 0, 5), new(2, 2, 2)).IsTrigger = true;
        // Contains the starting point of the rays, which must not count as a hit.
        Box("around the start", Vector3.Zero, new(2, 2, 2));

        // The direction has length 7, yet the distance comes back as 9, the true way to the front
        // face at z = 10 - 1.
        Assert.True(_world.RayCast(new(0.5f, 0, 0), Vector3.UnitZ * 7, out var hit));
        Assert.Equal((near, 9f, new Vector3(0.5f, 0, 9), -Vector3.UnitZ), (hit.Collider, hit.Distance, hit.Point, hit.Normal));
        // Ends 0.1 short of that face.
        Assert.False(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out _, length: 8.9f));
        Assert.True(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out hit, mask: Layers.Mask(Layers.Wall)));
        Assert.Same(far, hit.Collider);

        far.Object.Position = new(0, 0, 5);
        var hits = new List<RayHit>();
        _world.RayCastAll(Vector3.Zero, Vector3.UnitZ, hits);
        // Nearest first, and with no step since the move: far now has its face at 4, near still at
        // 9.
        Assert.Equal([far, near], hits.Select(h => h.Collider));
        far.Object.Destroy();
        near.Active = false;
        Assert.False(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out _));
        near.Active = true;
        near.Object.LocalScale = new(1, 1, 4);
        Assert.True(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out hit));
        // The scale of 4 stretches half the depth from 1 to 4, so the face moves from 9 to 6.
        Assert.Equal(6, hit.Distance, 0.001f);
    }

    [Fact]
    public void ACapsuleIsMetOnItsSurface()
    {
        var collider = new CapsuleCollider { Radius = 1, Height = 4 };
        _host.Scenes.Current.Add(collider).Object.Position = new(0, 0, 10);
        Assert.True(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out var hit));
        Assert.Equal(9, hit.Distance, 0.01f);
        Assert.True((hit.Normal + Vector3.UnitZ).Length() < 0.01f, $"{hit.Normal}");
        // The height of 4 includes the round ends, so the capsule reaches up to 2 and a ray at 2.5
        // misses.
        Assert.False(_world.RayCast(new(0, 2.5f, 0), Vector3.UnitZ, out _));
        var near = new List<Collider>();
        // The surface is 1 away from this centre: a radius of 1.1 reaches it and 0.9 does not. The
        // second call also has to empty the list that the first one filled.
        _world.OverlapSphere(new(0, 0, 8), 1.1f, near);
        Assert.Equal([collider], near);
        _world.OverlapSphere(new(0, 0, 8), 0.9f, near);
        Assert.Empty(near);
    }

    [Fact]
    public void ABallMeetsWhatARayPassesBy()
    {
        Box("post", new(0.5f, 0, 5), new(0.4f, 4, 0.4f), Layers.Wall);
        Box("around it", new(0, 0, 0), new(1, 1, 1), Layers.Wall);
        Assert.False(_world.RayCast(Vector3.Zero, Vector3.UnitZ, out _, 9));
        // The post's nearest edge is at x = 0.3, z = 4.8. A ball of radius 0.7 touches it when its
        // centre is sqrt(0.49 - 0.09) = 0.63 before that, at about 4.17. The box around the start
        // does not hold the ball.
        Assert.InRange(_world.MoveSphere(Vector3.Zero, 0.7f, Vector3.UnitZ, 9), 4.1f, 4.3f);
        Assert.Equal(9, _world.MoveSphere(Vector3.Zero, 0.2f, Vector3.UnitZ, 9));
        // The way ends before the contact, so its full length is returned.
        Assert.Equal(3, _world.MoveSphere(Vector3.Zero, 0.7f, Vector3.UnitZ, 3));
        Box("thin wall", new(0, 0, 7), new(4, 4, 0.2f), Layers.Wall);
        // With slimmest at 1, the post, 0.4 wide in two directions, is passed over. The wall is
        // thin in only one and still stops the ball at 6.9 - 0.7 = 6.2.
        Assert.InRange(_world.MoveSphere(Vector3.Zero, 0.7f, Vector3.UnitZ, 9, slimmest: 1), 6.1f, 6.3f);
    }

    [Fact]
    public void TheWayOutIsTheShortestAtAnyPose()
    {
        var tank = Box("tank", new(100, 0, 0), new(3, 2, 5), Layers.Tank);
        var wall = Box("wall", new(0, 0, 0), new(20, 4, 1), Layers.Wall);
        // The pose passed in counts, not the tank's own place at x = 100. Its front is at -2.9 +
        // 2.5 = -0.4 and the wall's face at -0.5, so they overlap by 0.1.
        Assert.True(_world.FindWayOut(tank, new(0, 0, -2.9f), Quaternion.Identity, wall, out var way, out var distance));
        Assert.Equal(0.1f, distance, 0.001f);
        Assert.Equal(-1, way.Z, 0.001f);
        // Rotated by 90°, the tank's side is nearer to the wall than its front was.
        var turned = Maths.Euler(0, 90, 0);
        Assert.False(_world.FindWayOut(tank, new(0, 0, -2.1f), turned, wall, out _, out _));
        // Turned, the tank reaches only 1.5 along z, from 0 to 3, and overlaps the wall's half
        // from 0 to 0.5. The way out now points to the other side.
        Assert.True(_world.FindWayOut(tank, new(0, 0, 1.5f), turned, wall, out way, out distance));
        Assert.Equal((0.5f, 1f), (MathF.Round(distance, 3), MathF.Round(way.Z, 3)));
        // Deep inside the wall and at an odd angle, the result still moves the tank out.
        Assert.True(_world.FindWayOut(tank, new(1, 0.3f, 0.2f), Maths.Euler(0, 30, 0), wall, out way, out distance));
        // Applies the result with 2 mm to spare and expects no overlap, which holds for any
        // correct answer without fixing its direction.
        Assert.False(
            _world.FindWayOut(tank, new Vector3(1, 0.3f, 0.2f) + (way * (distance + 0.002f)), Maths.Euler(0, 30, 0), wall, out _, out _));
        // Overlapping low boxes are separated sideways, not upwards.
        var low = Box("low", new(40, 0, 0), new(3, 1, 5), Layers.Tank);
        Assert.True(_world.FindWayOut(tank, new(40.5f, 0.4f, 0.3f), Quaternion.Identity, low, out way, out distance));
        // Upwards, 1.1 would be enough, but the expected way is along x: two widths of 3 with
        // centres 0.5 apart overlap by 2.5.
        Assert.Equal((2.5f, 1f), (MathF.Round(distance, 2), MathF.Round(way.X, 2)));
        Assert.False(_world.FindWayOut(tank, new(40, 1.6f, 0), Quaternion.Identity, low, out _, out _));
    }

    [Fact]
    public void BodiesMovedByTheirPoseReportContactsAndTriggersOnce()
    {
        var tank = Tank("tank", Vector3.Zero);
        Box("wall", new(0, 0, 5), new(4, 4, 1), Layers.Wall).Object.Add(new Listener("wall", _log));
        var zone = Box("zone", new(0, 0, -5), new(4, 4, 2));
        zone.IsTrigger = true;
        zone.Object.Add(new Listener("zone", _log));
        Step();
        Assert.Empty(Taken());

        // The tank's front is at 4.495, still 0.005 short of the wall, and this already counts as
        // a contact.
        tank.Object.Position = new(0, 0, 3.495f);
        Step();
        // The tank's listener sits on the root, but the wall is told the name of the child that
        // carries the collider.
        Assert.Equal(["tank meets wall", "wall meets box"], Taken());
        // The gap grows to 0.02, which is too little to end a contact that exists, and the next
        // pose overlaps by 0.1. Neither may report anything, or a body resting at a wall would
        // flicker between the two states.
        tank.Object.Position = new(0, 0, 3.48f);
        Step();
        tank.Object.Position = new(0, 0, 3.6f);
        Step();
        Assert.Empty(Taken());

        tank.Object.Position = new(0, 0, -4);
        Step();
        // Ended contacts are told before new triggers.
        Assert.Equal(["tank leaves wall", "wall leaves box", "tank enters zone", "zone enters box"], Taken());
        // Physics has not pushed the body away from the pose it was given.
        Assert.Equal(new Vector3(0, 0, -4), tank.Object.Position);
        zone.Object.Destroy();
        Step();
        // Only the tank hears of it, as the zone's own listener went with its object.
        Assert.Equal(["tank exits zone"], Taken());
    }

    [Fact]
    public void LayersDecideWhatMeets()
    {
        var one = Tank("one", Vector3.Zero);
        var other = Tank("other", new(0, 0, 1));
        // The layer of the child counts, because it holds the collider. The two boxes overlap all
        // the time, so only layers decide here.
        other.Object.Children[0].Layer = Layers.IgnoreTank;
        Step();
        Assert.Empty(Taken());
        other.Object.Children[0].Layer = Layers.Tank;
        Step();
        Assert.Equal(["one meets box", "other meets box"], Taken());
        // Also ends a contact that already exists, at the next step.
        _world.SetTouching(Layers.Tank, Layers.Tank, false);
        Step();
        Assert.Equal(["one leaves box", "other leaves box"], Taken());
        Assert.NotNull(one);
    }

    [Fact]
    public void AThrownBodyFliesLandsAndCanBePutBack()
    {
        Box("ground", new(0, -0.5f, 0), new(100, 1, 100));
        var debris = new SceneObject("debris") { Layer = Layers.ExplodingTank, LocalPosition = new(0, 1, 0) };
        // The centre is raised by half the height, so the object's origin is at the bottom of the
        // box.
        debris.Add(new BoxCollider { Size = new(1, 1, 2), Center = new(0, 0.5f, 0) });
        var body = debris.Add(new RigidBody { Drag = 0, AngularDrag = 2 });
        _host.Scenes.Current.Add(debris);
        Step(10);
        // A body is kinematic unless told otherwise, so neither gravity nor time moves it.
        Assert.Equal(new Vector3(0, 1, 0), debris.Position);

        body.Mass = 2;
        body.Kinematic = false;
        body.AddExplosion(20, new(0, 0, 0.5f), 0, lift: 2);
        // The force acts as an impulse: 20 divided by the mass of 2 gives a speed of 10 at once,
        // before any step.
        Assert.Equal(10, body.Velocity.Length(), 0.01f);
        Step(10);
        Assert.InRange(debris.Position.Y, 2, 6);
        Step(120);
        var place = debris.Position;
        Assert.InRange(debris.GetBelow<Collider>()!.Bounds.Min.Y, -0.05f, 0.05f);
        Step(10);
        // At rest after 4 s: a third of a second more moves it by less than 2 cm.
        Assert.True((debris.Position - place).Length() < 0.02f);

        // Must come before the pose is set, so that the body stays where it is put; the switch
        // also has to clear its velocity.
        body.Kinematic = true;
        debris.SetPose(new(0, 1, 0), Quaternion.Identity);
        Step(5);
        Assert.Equal((new Vector3(0, 1, 0), Vector3.Zero), (debris.Position, body.Velocity));
        Assert.True(_world.RayCast(new(0, 1.5f, -5), Vector3.UnitZ, out var hit));
        // The box is 2 deep again along z, with its face at -1, so the collider has returned
        // upright together with the object.
        Assert.Equal(4, hit.Distance, 0.001f);
    }

    [Fact]
    public void ABodyNeedsNoColliderToFlyAndItsPoseMayBeWrittenMeanwhile()
    {
        var body = _host.Scenes.Current.Add(new RigidBody { Kinematic = false, UseGravity = false, FrozenRotation = Axes.X | Axes.Z });
        body.Velocity = new(3, 0, 0);
        // The part about x must have no effect, since that axis is frozen; the body may turn about
        // y only.
        body.AngularVelocity = new(90, 90, 0);
        Step(30);
        // 30 steps are one second, so 3 units; the tolerance is about the 0.1 of one step.
        Assert.Equal(3, body.Object.Position.X, 0.11f);
        Assert.Equal(0, body.Object.Position.Y);
        Assert.True((body.Object.Up - Vector3.UnitY).Length() < 0.001f);
        Assert.InRange(body.Object.Angles.Y, 80, 90);
        Step(200);
        body.Object.Position = new(0, 5, 0);
        Step(30);
        // Writing the position moved the body without stopping it: one more second adds 3 along x
        // from the new place.
        Assert.Equal(new Vector3(3, 5, 0), Vector3.Round(body.Object.Position));
    }

    /// <summary>Frames come more often than physics steps.</summary>
    [Theory]
    [InlineData(1 / 60.0)]
    [InlineData(1 / 144.0)]
    public void AFlyingBodyMovesAndTurnsAsFarInEachFrame(double frame)
    {
        var body = _host.Scenes.Current.Add(new RigidBody { Kinematic = false, UseGravity = false, AngularDrag = 0 });
        var item = body.Object;
        Step();
        (body.Velocity, body.AngularVelocity) = (new(12, 0, 0), new(0, 90, 0));
        Fly(100);
        // Code may move it between two steps.
        item.Position = new(0, 5, 0);
        Fly(20);
        // The tolerance is a little more than the 0.4 that the body covers in one physics step.
        Assert.Equal(new(12 * 20 * (float)frame, 5, 0), item.Position, (a, b) => Vector3.Distance(a, b) < 0.45f);

        void Fly(int frames)
        {
            for (; frames > 0; frames--)
            {
                var (place, turn) = (item.Position, item.Angles.Y);
                _time.Advance(frame);
                _host.Step();
                // The count runs down, so only the last 14 frames are checked and the earlier ones
                // let the motion settle after a change. At 1/60 s, each must bring 0.2 units and
                // 1.5°.
                if (frames < 15)
                    Assert.Equal((12 * frame, 90 * frame), (item.Position.X - place.X, Maths.DeltaAngle(turn, item.Angles.Y)), IsNear);
            }
        }

        static bool IsNear((double Way, double Turn) a, (double Way, double Turn) b) =>
            Math.Abs(a.Way - b.Way) < 0.001 && Math.Abs(a.Turn - b.Turn) < 0.01;
    }

    [Fact]
    public void ADrivingBodyKnocksOverALooseOne()
    {
        Box("ground", new(0, -0.5f, 0), new(100, 1, 100));
        var barrier = new SceneObject("barrier") { LocalPosition = new(0, 1, 4) };
        barrier.Add(new BoxCollider { Size = new(2, 2, 0.3f) });
        barrier.Add(new RigidBody { Kinematic = false, Mass = 5 });
        _host.Scenes.Current.Add(barrier);
        // Two seconds for the barrier to come to rest, so that later movement comes from the tank.
        Step(60);
        Assert.Equal(1, barrier.Position.Y, 0.03f);
        var tank = Tank("tank", Vector3.Zero);
        for (var i = 0; i < 90; i++)
        {
            // The pose is written directly, 0.1 per step, and the loose body must still be pushed.
            // The front starts at z = 1 and the barrier's face is at 3.85, so they meet after some
            // 29 steps.
            tank.Object.Position += new Vector3(0, 0, 0.1f);
            Step();
        }
        // Either outcome will do: pushed along by more than 1, or tipped by more than about 45°.
        Assert.True(barrier.Position.Z > 5 || barrier.Up.Y < 0.7f, $"{barrier.Position} {barrier.Up}");
    }

    [Fact]
    public void OnceWarmItAllocatesNothingAndRepeatsItself()
    {
        var first = Run();
        // Compared without tolerance: two fresh hosts must agree to the last bit.
        Assert.Equal(first, Run());

        static Vector3 Run()
        {
            var time = new ManualTime();
            using var host = new Host(time);
            using var scope = host.Enter();
            var world = host.Get<PhysicsWorld>();
            // Pillars in 6 columns and 5 rows, 8 apart; number 13 stands at x = 8, z = 16.
            for (var i = 0; i < 30; i++)
                host.Scenes.Current.Add(new BoxCollider { Size = new(2, 4, 2) }).Object.Position = new(i % 6 * 8, 2, i / 6 * 8);
            var tank = host.Scenes.Current.Add(new BoxCollider { Size = new(3, 2, 5) });
            tank.Object.Add(new RigidBody());
            var loose = host.Scenes.Current.Add(new BoxCollider());
            loose.Object.Position = new(3, 9, 4);
            loose.Object.Add(new RigidBody { Kinematic = false });
            var near = new List<Collider>();
            var allocated = 0L;
            for (var i = 0; i < 400; i++)
            {
                time.Advance(1.0 / 30);
                var before = GC.GetAllocatedBytesForCurrentThread();
                var push = Vector3.Zero;
                world.OverlapSphere(tank.Object.Position, 4, near);
                foreach (var other in near)
                {
                    // The query also finds the tank itself, which must be left out. The ways out
                    // of its neighbours are summed and applied together with the drive below.
                    if (other != tank && world.FindWayOut(
                        tank, tank.Object.Position, tank.Object.Rotation, other, out var way, out var distance))
                        push += way * distance;
                }
                world.RayCast(tank.Object.Position, tank.Object.Forward, out _);
                tank.Object.SetPose(tank.Object.Position + push + (tank.Object.Forward * 0.2f), Maths.Euler(0, i * 1.5f, 0));
                host.Step();
                // The first 200 steps may allocate while buffers grow; from then on each step's
                // queries, movement and simulation count.
                allocated += i < 200 ? 0 : GC.GetAllocatedBytesForCurrentThread() - before;
            }
            Assert.Equal(0, allocated);
            // The sum lets one value depend on both the driven and the loose body.
            return tank.Object.Position + loose.Object.Position;
        }
    }

    private BoxCollider Box(string name, Vector3 position, Vector3 size, int layer = Layers.Default)
    {
        var item = new SceneObject(name) { LocalPosition = position, Layer = layer };
        item.Add(new BoxCollider { Size = size });
        _host.Scenes.Current.Add(item);
        return item.Get<BoxCollider>()!;
    }

    /// <summary>A body with its collider on a child object, 2 m long.</summary>
    private RigidBody Tank(string name, Vector3 position)
    {
        var root = new SceneObject(name) { LocalPosition = position };
        // On the root beside the body, where it is told of contacts of the collider on the child.
        root.Add(new Listener(name, _log));
        var child = new SceneObject("box") { Layer = Layers.Tank };
        child.Add(new BoxCollider { Size = new(2, 2, 2) });
        root.AddChild(child);
        root.Add(new RigidBody());
        _host.Scenes.Current.Add(root);
        return root.Get<RigidBody>()!;
    }

    private void Step(int count = 1)
    {
        for (var i = 0; i < count; i++)
        {
            // The clock moves first, because the host's step works through the time that has
            // passed. 30 calls make one second.
            _time.Advance(1.0 / 30);
            _host.Step();
        }
    }

    private string[] Taken()
    {
        // Copied before the log is cleared, since the listeners keep writing into the same list.
        string[] taken = [.. _log];
        _log.Clear();
        return taken;
    }

    private sealed class Listener(string name, List<string> log) : Component, ITouchListener
    {
        public void ContactBegan(Collider own, Collider other) => log.Add($"{name} meets {other.Name}");

        public void ContactEnded(Collider own, Collider other) => log.Add($"{name} leaves {other.Name}");

        public void TriggerEntered(Collider own, Collider other) => log.Add($"{name} enters {other.Name}");

        public void TriggerLeft(Collider own, Collider other) => log.Add($"{name} exits {other.Name}");
    }
}
