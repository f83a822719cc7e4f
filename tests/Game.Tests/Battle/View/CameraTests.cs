/*
 * Checks how the orbiting camera follows, turns, avoids walls, shows the killer, looks through the
 * scope and shakes. The constructor supplies a turret one metre above the origin and a GameCamera
 * that has no target yet, so a test calls SetTarget first if the camera is to follow. Changes to
 * the scene or the orbit are read back after frames have passed, from the orbit's distance or from
 * the camera's pose, view and field of view. Angles of yaw 0 look along +Z, with the camera on the
 * -Z side of the turret. The test with a real respawn uses a Battlefield and a camera of its own
 * instead.
 */
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Battle.View;

public sealed class CameraTests : HostTest
{
    private readonly SceneObject _turret = new("Turret") { Position = new Vector3(0, 1, 0) };
    private readonly GameCamera _orbit;
    private readonly Camera _camera = new();

    public CameraTests()
    {
        Host.Scenes.Current.Add(_turret);
        _orbit = Host.Scenes.Current.Add(new GameCamera { Components = { _camera } });
    }

    /// <summary>
    /// The limits are 10 and 45. The last two cases fix how full turns are treated: 370 loses one
    /// turn and gives 10, but 730 loses one turn, is still 370 and ends at the upper limit.
    /// </summary>
    [Theory]
    [InlineData(20, 20)]
    [InlineData(0, 10)]
    [InlineData(80, 45)]
    [InlineData(370, 10)]
    [InlineData(730, 45)]
    public void APitchStaysWithinItsLimits(float asked, float got) => Assert.Equal(got, _orbit.SetRotation(0, asked));

    [Fact]
    public void WithoutATargetNothingMoves()
    {
        _camera.Object.Position = new Vector3(3, 4, 5);
        Frames(3);
        Assert.Equal(new Vector3(3, 4, 5), _camera.Object.Position);
    }

    /// <summary>The player may move the mouse while another component controls the camera, which must stay where it is.</summary>
    [Fact]
    public void WhileOthersMoveItATurnLeavesItThere()
    {
        _orbit.SetTarget(_turret);
        Frame();
        _orbit.DisableOrbit();
        _camera.Object.Position = new Vector3(3, 4, 5);
        // The turn is kept while the orbit is off: the camera stays where it was put and takes on
        // the yaw of 90° in the first frame after the orbit is enabled again.
        _orbit.InstantRotation(90, 10);
        Frame();
        Assert.Equal(new Vector3(3, 4, 5), _camera.Object.Position);
        _orbit.EnableOrbit();
        Frame();
        Assert.Equal(90, _camera.Object.Angles.Y, 1f);
    }

    /// <summary>Keys turn the view smoothly, the mouse at once. Who takes the mouse while the view is still turning sees no jump.</summary>
    [Fact]
    public void TheMouseTurnsTheViewFromWhereItIs()
    {
        _orbit.SetTarget(_turret);
        _orbit.SetRotation(60, 10);
        Frames(5);
        var yaw = _camera.Object.Angles.Y;
        // After five frames the view is still on its way to 60°. Aiming at the same 60° with the
        // mouse must go on from the present angle, by at most 5° in this frame.
        _orbit.TurnWithAim(60);
        Frame();
        Assert.InRange(_camera.Object.Angles.Y - yaw, 0.1f, 5);
        Frames(120);
        // By now the view has caught up, so the mouse's turn of 20° has to arrive within a single
        // frame.
        _orbit.TurnWithAim(80);
        Frame();
        Assert.Equal(80, _camera.Object.Angles.Y, 0.5f);
    }

    [Fact]
    public void ATurnToTheRightIsOneOnTheScreen()
    {
        _orbit.SetTarget(_turret);
        Frame();
        // Viewport coordinates run from 0 to 1 with 0.5 in the middle, so a point to the right of
        // the view's direction must lie above 0.5.
        Assert.True(_camera.WorldToViewport(new Vector3(5, 1, 10)).X > 0.6f);
        var tree = new Vector3(0, 1, 20);
        _orbit.SetRotation(20, 10);
        var before = _camera.WorldToViewport(tree).X;
        for (var i = 0; i < 60; i++)
        {
            Frame();
            // Objects ahead move to the left steadily.
            var now = _camera.WorldToViewport(tree).X;
            Assert.True(now <= before);
            before = now;
        }
        Assert.Equal(20, _camera.Object.Angles.Y, 2f);
        Assert.True(before < 0.4f);
    }

    [Fact]
    public void ItComesInFrontOfAWallAtOnceAndGoesBackSmoothly()
    {
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(0, 27.5f);
        Frame();
        Assert.Equal(3, _orbit.Distance, 3);
        var back = Vector3.Normalize(_camera.Object.Position - _turret.Position);
        // The wall stands across the line from turret to camera. Its centre is 2.5 m from the
        // turret and it is 1 m thick, so its near face is at 2 m, between the turret and the
        // camera's place at 3 m.
        var wall = new SceneObject("Wall")
        {
            Layer = Layers.Wall, Position = _turret.Position + (back * 2.5f), Rotation = Maths.LookRotation(back),
        };
        wall.Add(new BoxCollider { Size = new Vector3(9, 9, 1) });
        Host.Scenes.Current.Add(wall);
        Frame();
        var near = _orbit.Distance;
        Assert.InRange(near, 0.5f, 1.4f);
        Frames(30);
        // While the camera is held close it looks down more steeply than the 27.5° that were asked
        // for.
        Assert.True(_camera.Object.Angles.X > 28);
        wall.Destroy();
        // The way back is slow: at most 0.1 m in the first frame, although nothing is in the way
        // any more. The way in, above, took one frame.
        Frame();
        Assert.InRange(_orbit.Distance, near, near + 0.1f);
        Frames(300);
        Assert.Equal(3, _orbit.Distance, 2);
    }

    /// <summary>A barn's roof reaches further out than its walls.</summary>
    [Fact]
    public void ItKeepsItsDistanceFromEaves()
    {
        (_orbit.MinDistance, _orbit.MaxDistance) = (9, 9);
        _turret.Position = new(5.4f, 1, 4);
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(0, 27.5f);
        Frame();
        // With equal limits the free distance is exactly 9, so whatever is missing after the next
        // frame is due to the barn.
        Assert.Equal(9, _orbit.Distance);
        Host.Scenes.Current.Add(Host.Get<Engine.Models.ModelKit>().MakeScenery(new() { Type = Engine.Models.SceneryDesign.Kind.Barn }));
        Frame();
        Assert.InRange(_orbit.Distance, 0, 8);
    }

    /// <summary>The last life may have ended in front of a wall.</summary>
    [Fact]
    public void ItIsBehindARespawnedTankAtOnce()
    {
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(0, 27.5f);
        var wall = new SceneObject("Wall") { Layer = Layers.Wall, Position = new(0, 1, -2) };
        wall.Add(new BoxCollider { Size = new(9, 9, 1) });
        Host.Scenes.Current.Add(wall);
        Frames(30);
        Assert.InRange(_orbit.Distance, 0, 2);
        // A move this far must count as a new place and not as a drive. The full distance is due
        // after one frame, where a vanished wall allows no more than 0.1 m.
        _turret.Position = new(50, 1, 50);
        Frame();
        Assert.Equal(3, _orbit.Distance, 2);
    }

    /// <summary>A spectator goes on from a large tank to a small one beside it, both in front of a wall.</summary>
    [Fact]
    public void ItStaysBehindATankThatNeedsLessDistance()
    {
        (_orbit.MinDistance, _orbit.MaxDistance) = (10, 10);
        _orbit.SetTarget(_turret);
        var wall = new SceneObject("Wall") { Layer = Layers.Wall, Position = new(0, 1, -2) };
        wall.Add(new BoxCollider { Size = new(9, 9, 1) });
        Host.Scenes.Current.Add(wall);
        Frames(30);
        (_orbit.MinDistance, _orbit.MaxDistance) = (8, 8);
        Frames(60);
        // The lower bound matters as much as the upper one: a distance below zero would put the
        // camera in front of the tank. The wall's near face is 1.5 m behind the turret throughout,
        // while the wanted distance falls from 10 to 8.
        Assert.InRange(_orbit.Distance, 0, 8);
    }

    /// <summary>A turn from the former direction would bring the house in the way.</summary>
    [Fact]
    public void ItDoesntTakeANewTargetForATurn()
    {
        // The house reaches from x = -21 to x = -1. Seen at 181° the camera stands at about x =
        // 0.15 on the +Z side, so the final view is free by roughly a metre. Anything below 9
        // would therefore come from the way the camera got there.
        var house = new SceneObject("House") { Layer = Layers.Wall, Position = new(-11, 5, 5) };
        house.Add(new BoxCollider { Size = new(20, 10, 3) });
        Host.Scenes.Current.Add(house);
        (_orbit.MinDistance, _orbit.MaxDistance) = (9, 9);
        Frames(5);
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(181, 10);
        Frames(8);
        Assert.Equal(9, _orbit.Distance);
    }

    /// <summary>The player looks aside while he drives past the corner of a house, also with "Nitro".</summary>
    [Theory]
    [InlineData(0.15f)]
    [InlineData(0.45f)]
    public void ItComesCloserBeforeACornerIsInTheWay(float step)
    {
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(0, 45);
        var house = new SceneObject("House") { Layer = Layers.Wall, Position = new(20, 5, -4) };
        house.Add(new BoxCollider { Size = new(20, 10, 3) });
        Host.Scenes.Current.Add(house);
        Frames(60);
        var (start, last, leap) = (_orbit.Distance, _orbit.Distance, 0f);
        for (; _turret.Position.X < 15; last = _orbit.Distance)
        {
            _turret.Position += new Vector3(step, 0, 0);
            Frame();
            leap = MathF.Max(leap, last - _orbit.Distance);
        }
        // The largest approach in one frame may be at most a quarter of the whole approach. If the
        // camera never came closer, 0 / 0 gives NaN, which lies outside the range, so the test
        // also fails when the house has no effect.
        Assert.InRange(leap / (start - last), 0, 0.25f);
    }

    [Fact]
    public void ItStaysBackWhenTheTankDrivesAgainstAWall()
    {
        _orbit.SetTarget(_turret);
        _orbit.InstantRotation(0, 45);
        var wall = new SceneObject("Wall") { Layer = Layers.Wall, Position = new(0, 5, 20) };
        wall.Add(new BoxCollider { Size = new(20, 10, 0.5f) });
        Host.Scenes.Current.Add(wall);
        Frames(60);
        // The distance is read once before the drive, so the comparison is with the start and a
        // slow drift would show as well. The wall is ahead of the tank and never between it and
        // the camera.
        for (var distance = _orbit.Distance; _turret.Position.Z < 17;)
        {
            _turret.Position += new Vector3(0, 0, 0.25f);
            Frame();
            Assert.Equal(distance, _orbit.Distance, 2);
        }
    }

    /// <summary>Late messages about the former life may still turn the camera, but it keeps looking at the killer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItLooksAtWhoDestroyedTheTargetUntilTheNextLife(bool hasLeft)
    {
        var killer = new SceneObject("Killer") { Position = new(30, 1, 0) };
        Host.Scenes.Current.Add(killer);
        _orbit.SetTarget(_turret);
        Frames(5);
        _orbit.Face(killer);
        Frames(30);
        ((IGameCamera)_orbit).InstantRotation(0, 10);
        Frames(120);
        // The killer is still in the middle of the picture, so the yaw of 0° asked for above has
        // not taken hold while the camera faces him.
        var seen = _camera.WorldToViewport(killer.Position);
        Assert.True(Vector2.Distance(new(seen.X, seen.Y), new(0.5f)) < 0.001f);
        Assert.True(_camera.FieldOfView < 40);
        Assert.InRange(_camera.HazeShare, 0.05f, 0.5f);
        Assert.Equal(~Layers.Mask(Layers.Loot, Layers.Smoke), _camera.Layers);
        // Either way of ending must undo everything within one frame: the narrow field of view,
        // the reduced haze and the hidden layers. The view then returns to the yaw of 0°.
        if (hasLeft)
            killer.Destroy();
        else
            _orbit.LookAhead();
        Frame();
        Assert.Equal(Layers.All, _camera.Layers);
        Assert.Equal((60, 1, 0), (_camera.FieldOfView, _camera.HazeShare, MathF.Round(_camera.Object.Angles.Y)));
    }

    /// <summary>The model stays at the wreck for some frames after the respawn. A killer who is destroyed himself leaves an empty
    /// place.</summary>
    [Fact]
    public void ItLooksAtTheKillerUntilTheNewTankIsThere()
    {
        using var field = new Battlefield();
        InstalledContent.Open(field.Host);
        // The spawn point is 200 m away, so a camera within 10 m of it at the end must have gone
        // over to the new tank.
        var point = field.Host.Scenes.Current.Add(new TankSpawnPoint(GameTeam.A) { Object = { Position = new(200, 0, 0) } });
        field.Manager.SpawnPoints.Add(point);
        var camera = new Camera();
        field.Host.Scenes.Current.Add(new GameCamera { Components = { camera } });
        var player = field.Place(Vector3.Zero, isPlayer: true);
        var model = TankVisuals.Make(new Engine.Models.TankDesign());
        player.SetVisual(field.Host.Scenes.Current.Add(model));
        player.CameraFollowLocalPlayer();
        var killer = field.Place(new(0, 0, -40), team: GameTeam.B);
        killer.SetVisual(field.Host.Scenes.Current.Add(TankVisuals.Make(new Engine.Models.TankDesign())));
        var avenger = field.Place(new(40, 0, 0));
        avenger.SetVisual(field.Host.Scenes.Current.Add(TankVisuals.Make(new Engine.Models.TankDesign())));
        Destroy(player, killer);
        field.StepSeconds(2);
        AssertSeen(killer);
        Destroy(killer, avenger);
        // The camera turns from the destroyed killer to the one who destroyed him. Over these four
        // seconds no frame may turn it by more than 10°, which rules out a cut.
        for (var i = 0; i < 240; i++)
        {
            var before = camera.Object.Angles.Y;
            field.StepFrame(1 / 60f);
            Assert.InRange(Maths.DeltaAngle(before, camera.Object.Angles.Y), -10, 10);
        }
        // The avenger must stay in view until the player's model is shown again. Short frames make
        // it likely that the gap between respawn and reappearance is looked at.
        for (; !model.Visible; field.StepFrame(1 / 144f))
            AssertSeen(avenger);
        Assert.InRange(Vector3.Distance(camera.Object.Position, point.Object.Position), 0, 10);

        // Plays a kill by hand in three steps: the damage, the server's record and the notice to
        // the client, each with the same killer.
        static void Destroy(TankController tank, TankController by)
        {
            tank.InflictDamage(1000, by, null);
            tank.ServerRegisterUserKilled(by);
            tank.ClientKilled(by, false);
        }

        void AssertSeen(TankController tank)
        {
            var seen = camera.WorldToViewport(tank.Object.Position);
            // A point behind the camera can also be projected into the middle, hence the check
            // that its depth is positive.
            Assert.True(seen.Z > 0 && MathF.Abs(seen.X - 0.5f) < 0.1f, $"The tank was at {seen} of the picture");
        }
    }

    /// <summary>And turns to him evenly once he can be seen again.</summary>
    [Theory]
    [InlineData(0, 40)]
    [InlineData(40, 5)]
    public void ItDoesNotFollowACloakedKiller(float x, float z)
    {
        var killer = Host.Scenes.Current.Add(TankVisuals.Make(new Engine.Models.TankDesign()));
        killer.Object.Position = new(40, 0, 0);
        _orbit.SetTarget(_turret);
        _orbit.Face(killer.Object);
        Frames(150);
        killer.ApplyCloak(true);
        // The cloak takes effect before the killer moves, so that the place where he was last seen
        // is (40, 0, 0). From the turret the new places are a quarter turn and about 7° away from
        // it.
        Frames(2);
        killer.Object.Position = new(x, 0, z);
        Frames(60);
        Assert.Equal(0.5f, _camera.WorldToViewport(new(40, 0, 0)).X, 2);
        killer.RemoveCloak();
        for (var i = 0; i < 300; i++)
        {
            var before = _camera.Object.Angles.Y;
            Frame();
            Assert.InRange(Maths.DeltaAngle(before, _camera.Object.Angles.Y), -5, 5);
        }
        Assert.Equal(0.5f, _camera.WorldToViewport(killer.Object.Position).X, 2);
    }

    [Fact]
    public void ItLooksOverAWallBehindWhichTheKillerDrives()
    {
        var killer = new SceneObject("Killer") { Position = new(40, 0, 60) };
        Host.Scenes.Current.Add(killer);
        // The wall covers z = -10 to 10 at a height of up to 6 m. The line to the killer's first
        // place crosses x = 10 at z = 15 and is free; the one to his last place runs straight
        // through the wall.
        var wall = new SceneObject("Wall") { Layer = Layers.Wall, Position = new(10, 3, 0) };
        wall.Add(new BoxCollider { Size = new(3, 6, 20) });
        Host.Scenes.Current.Add(wall);
        _orbit.SetTarget(_turret);
        Frames(5);
        _orbit.Face(killer);
        Frames(150);
        AssertSeen();
        var (place, speed) = (_camera.Object.Position, 0f);
        for (var i = 0; i < 300; i++)
        {
            killer.Position = Maths.MoveTowards(killer.Position, new(40, 0, 0), 0.5f);
            Frame();
            // It doesn't start with a jerk.
            var faster = (Vector3.Distance(place, _camera.Object.Position) / Host.Clock.Delta) - speed;
            Assert.InRange(faster, -3, 3);
            (place, speed) = (_camera.Object.Position, speed + faster);
        }
        AssertSeen();

        void AssertSeen()
        {
            // The ray aims one metre above the killer's position and ends there. He has no
            // collider here, so a hit means that something is in between.
            var way = killer.Position + Vector3.UnitY - _camera.Object.Position;
            Assert.False(Host.Get<PhysicsWorld>().RayCast(_camera.Object.Position, way, out _, way.Length()));
        }
    }

    [Fact]
    public void AKillerWhoDrivesOverTheWreckDoesntFillThePicture()
    {
        var killer = new SceneObject("Killer") { Position = new(12, 1, 0) };
        Host.Scenes.Current.Add(killer);
        _orbit.SetTarget(_turret);
        Frames(5);
        _orbit.Face(killer);
        Frames(90);
        // He passes exactly through the turret's place on his way from x = 12 to x = -12.
        for (; killer.Position.X > -12; killer.Position -= new Vector3(0.15f, 0, 0))
        {
            Frame();
            Assert.True(Vector3.Distance(_camera.Object.Position, killer.Position) > 8);
        }
    }

    [Fact]
    public void TheScopeLooksLevelFromTheGunsHeight()
    {
        _orbit.SetTarget(_turret);
        // The turret is at a height of 1 m, so the two levels look from 0.2 m and 0.8 m above it.
        // The view is level even though the orbit's own pitch stops at 10°.
        foreach (var (level, view, height) in new[] { (1, 10f, 1.2f), (2, 5f, 1.8f) })
        {
            _orbit.Scope(level);
            Frame();
            Assert.Equal((view, new Vector3(0, height, 0)), (_camera.FieldOfView, _camera.Object.Position));
            Assert.Equal(0, _camera.Object.Forward.Y, 4);
        }
        _orbit.Scope(0);
        Frame();
        Assert.Equal(60, _camera.FieldOfView);
        Assert.True(_camera.Object.Position.Z < -0.5f);
    }

    [Fact]
    public void ATankThatRacesWidensTheViewUntilItStands()
    {
        _orbit.SetTarget(_turret);
        _orbit.Speed = 27;
        Frames(200);
        Assert.InRange(_camera.FieldOfView, 70, 80);
        _orbit.Speed = 0;
        Frames(300);
        // The comparison is exact, so the view must arrive at 60° and not just come near it.
        Assert.Equal(60, _camera.FieldOfView);
    }

    [Fact]
    public void ShotsAndHitsMoveThePictureAndNotTheCamera()
    {
        _orbit.SetTarget(_turret);
        Frame();
        // Shaking changes the view matrix and leaves the object's position alone, so the two are
        // kept and compared separately.
        var (place, rest) = (_camera.Object.Position, _camera.View);
        _orbit.ShotCamAnim();
        Frames(6);
        Assert.NotEqual(rest, _camera.View);
        Assert.Equal(place, _camera.Object.Position);
        Frames(60);
        Assert.Equal(rest, _camera.View);

        // Three shakes and the return to rest, a tenth of a second each.
        _orbit.Shake(0.1f, 0.75f, 3, false);
        // Four phases of 0.1 s last 0.4 s. The picture must still be moving after 38 frames and be
        // at rest after 42, which brackets that end closely.
        Frames(38);
        Assert.NotEqual(rest, _camera.View);
        Frames(4);
        Assert.Equal(rest, _camera.View);

        // With the last argument true the shaking runs far longer than its three shakes. After the
        // stop it gets as many frames to come to rest as a full run above.
        _orbit.Shake(0.1f, 0.75f, 3, true);
        Frames(120);
        _orbit.StopShake();
        Frames(42);
        Assert.Equal(rest, _camera.View);

        // When another component takes over the camera, the recoil's offset is reset.
        _orbit.ShotCamAnim();
        Frames(3);
        _orbit.DisableOrbit();
        _camera.Object.Position = Vector3.Zero;
        // The camera's own position maps to the view's origin whatever its rotation, so any other
        // result would be a leftover offset.
        Assert.Equal(Vector3.Zero, Vector3.Transform(Vector3.Zero, _camera.View));
    }

    [Fact]
    public void NewLimitsAreReachedExactly()
    {
        _orbit.SetTarget(_turret);
        _orbit.SetNewDistance(2, 9, 5, 60, new Vector3(0, 2, 0));
        Frames(50);
        Assert.Equal(1.5f, _orbit.MinDistance, 0.05f);
        // Two frames of 0.3 s carry the change past its end. The values must stop at the limits
        // and not overshoot them.
        Frames(2, 0.3);
        Assert.Equal(
            (2, 9, 5, 60, new Vector3(0, 2, 0)),
            (_orbit.MinDistance, _orbit.MaxDistance, _orbit.YMinLimit, _orbit.YMaxLimit, _orbit.PosOffset));
    }
}
