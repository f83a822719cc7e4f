/*
 * Checks how a tank moves: speed, steering, turret, collisions, resting height and idle time, and
 * that a battle is repeatable and allocates next to nothing. A test places tanks and walls on its
 * own Battlefield, sets the stick through MoveDirection, which stays in force until it is changed,
 * and steps the simulation. Crowd and DriveOn build and drive the same busy scene for the tests on
 * repeatability and allocation. The test of Prediction needs no field and works on tick numbers
 * alone.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Battle;

public sealed class TankDrivingTests : IDisposable
{
    private readonly Battlefield _field = new();

    public void Dispose() => _field.Dispose();

    [Fact]
    public void AFullStickAheadApproachesTheTopSpeedOnAStraightLine()
    {
        var tank = _field.Place(Vector3.Zero);
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(4);
        Assert.Equal(10, tank.MaxSpeed, 3);
        Assert.InRange(tank.Velocity, 9.99f, 10);
        // At 10 m/s from the start it would be 40 m; the time spent gaining speed costs the rest.
        Assert.InRange(tank.Object.Position.Z, 35, 38);
        Assert.Equal(0, tank.Object.Position.X, 2);
        tank.MoveDirection(Vector2.Zero);
        _field.Step();
        // One step without the stick takes about a tenth of the speed, so the tank rolls on for a
        // while.
        Assert.InRange(tank.Velocity, 8.9f, 9.1f);
    }

    // The stick's direction is relative to the turret, so its effect depends on the angle between turret and hull.
    [Theory]
    [InlineData(0, 0, 1, 0, 1)]
    [InlineData(0, 0, -1, 0, -1)]
    [InlineData(0, 1, 0, 1, 0)]
    [InlineData(0, -1, 0, -1, 0)]
    [InlineData(90, 0, 1, 1, 0)]
    [InlineData(-90, 0, 1, -1, 0)]
    [InlineData(180, 0, 1, 0, -1)]
    [InlineData(90, -1, 0, 0, 1)]
    public void TheStickDrivesTowardsWhereTheTurretLooks(float turret, float x, float y, int turns, int drives)
    {
        // The hull starts at 30 degrees, so a stick read in world directions would give other
        // results.
        var tank = _field.Place(Vector3.Zero, yaw: 30);
        tank.TurretAngle(turret);
        _field.Step();
        // The turret has had one step and has barely begun to turn, so the expected results follow
        // the angle asked for. With 90, pushing ahead turns the hull right, and pushing left
        // drives it forwards; with 180, pushing ahead reverses without a turn.
        tank.MoveDirection(new Vector2(x, y));
        _field.Step();
        var turned = Maths.DeltaAngle(30, tank.Object.Angles.Y);
        // DeltaAngle gives the signed difference across the jump at 360 degrees, and changes below
        // 0.01 count as none.
        Assert.Equal(turns, MathF.Abs(turned) < 0.01f ? 0 : MathF.Sign(turned));
        Assert.Equal(drives, MathF.Abs(tank.Velocity) < 0.01f ? 0 : MathF.Sign(tank.Velocity));
    }

    [Fact]
    public void WithoutAStickTheHullStopsTurningAtOnce()
    {
        var tank = _field.Place(Vector3.Zero);
        tank.MoveDirection(Vector2.UnitX);
        _field.StepSeconds(1);
        var yaw = tank.Object.Angles.Y;
        Assert.InRange(yaw, 35, 60);
        tank.MoveDirection(Vector2.Zero);
        _field.Step(3);
        // Unlike the speed, which falls step by step, the turn has no run-out: the angle is the
        // same after three more steps.
        Assert.Equal(yaw, tank.Object.Angles.Y, 3);
    }

    [Fact]
    public void TheTurretTurnsAtItsSpeedAndKeepsItsAngleToTheHull()
    {
        var tank = _field.Place(Vector3.Zero);
        tank.TurretAngle(90);
        _field.StepSeconds(0.5f);
        // The turret covers at most about 45 degrees in half a second, so it must still be on its
        // way here.
        Assert.InRange(tank.TurretTransform.Angles.Y, 30, 46);
        _field.StepSeconds(2);
        Assert.Equal(90, tank.TurretTransform.Angles.Y, 1);

        // While a finger is on the screen, the turret keeps its direction in the world, however the hull turns.
        tank.TouchedScreen(true);
        tank.MoveDirection(Vector2.UnitX);
        for (var i = 0; i < 30; i++)
        {
            tank.TurretAngle(90);
            _field.Step();
        }
        Assert.Equal(90, tank.TurretTransform.Angles.Y, 1);
        // The hull has really turned; a turret carried along with it would now point beyond 110
        // degrees.
        Assert.True(tank.Object.Angles.Y > 20);
    }

    [Fact]
    public void AWallStopsATankWhichCanThenDriveAway()
    {
        var tank = _field.Place(Vector3.Zero);
        // The near face at 11 less half the tank's length, 2.5, puts its centre at 8.5 when it
        // touches the wall.
        _field.Wall(new Vector3(0, 1, 12), new Vector3(20, 2, 2));
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(5);
        // The tank is 5 m long, and the wall's face is at 11.
        Assert.InRange(tank.Object.Position.Z, 8.2f, 8.6f);
        // Getting back past the start shows that contact with the wall doesn't hold the tank.
        tank.MoveDirection(-Vector2.UnitY);
        _field.StepSeconds(3);
        Assert.InRange(tank.Object.Position.Z, -20, 0);
    }

    // The bed of a stream is a row of short blocks. The speed of a tank that pushes them grows as if it were driving.
    [Theory]
    [InlineData(0)]
    [InlineData(0.35f)]
    [InlineData(-0.35f)]
    public void AFastTankThatKeepsPushingAStreamDoesNotCrossIt(float turn)
    {
        var bed = new BlocksCollider { Object = { Layer = Layers.ShortWall } };
        // The blocks are 1.7 wide and 1.5 apart, so they overlap and leave no gap. Their middles
        // swing between z = 9 and 11, which makes an uneven front with corners to catch on.
        for (var x = -60f; x <= 60; x += 1.5f)
            bed.Add(new Vector3(x, 2, 10 + MathF.Sin(x / 9)), new Vector3(1.7f, 4, 5), Quaternion.Identity);
        _field.Host.Scenes.Current.Add(bed);
        var tank = _field.Place(Vector3.Zero);
        // Adds 250 percent, which makes the top speed 10 × 3.5 = 35 and the way covered in one
        // step long.
        tank.Effects.MovementModifier.Put(1, 2.5f);
        for (var i = 0; i < 300; i++)
        {
            tank.MoveDirection(new Vector2(i < 90 ? 0 : turn, 1));
            _field.Step();
            // Checked after each step, because a tank that slips in and is pushed out again would
            // look right at the end.
            Assert.True(tank.Object.Position.Z < 10, $"it is in the stream after {i} steps");
        }
    }

    [Theory]
    [InlineData(Layers.ShortWall, true)]
    [InlineData(Layers.Tank, true)]
    [InlineData(Layers.IgnoreTank, false)]
    [InlineData(Layers.Default, false)]
    public void OnlyWallsAndTanksAreInTheWay(int layer, bool stops)
    {
        var tank = _field.Place(Vector3.Zero);
        _field.Wall(new Vector3(0, 0.5f, 10), new Vector3(20, 1, 1), layer);
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(4);
        // The face at 9.5 holds the tank's centre near 7. With nothing in the way it would be
        // beyond 30 by now.
        Assert.Equal(stops, tank.Object.Position.Z < 8);
    }

    [Fact]
    public void TanksThatStandInOneAnotherPart()
    {
        var tanks = new[] { _field.Place(Vector3.Zero), _field.Place(new(0.2f, 0, 0.1f)) };
        _field.StepSeconds(2);
        // Tanks that just touch are 3 m apart side by side and 5 m end to end; the range adds 0.1
        // at both ends.
        Assert.InRange(Vector3.Distance(tanks[0].Object.Position, tanks[1].Object.Position), 2.9f, 5.1f);
    }

    // The tank is three metres wide.
    [Theory]
    [InlineData(2.2f)]
    [InlineData(2.9f)]
    public void ATankThatIsStuckBetweenTwoWallsIsNotThrownToAndFro(float room)
    {
        // The inner faces are room / 2 from the middle on both sides, so the tank overlaps the
        // walls whichever way it is pushed. It starts 0.3 off the middle, which makes the two
        // overlaps unequal.
        _field.Wall(new Vector3(-2 - (room / 2), 1, 0), new Vector3(4, 2, 30));
        _field.Wall(new Vector3(2 + (room / 2), 1, 0), new Vector3(4, 2, 30));
        var tank = _field.Place(new Vector3(0.3f, 0, 0));
        // The first steps may move the tank while it settles; after them it must hardly stir.
        _field.Step(5);
        for (var i = 0; i < 10; i++)
        {
            var before = tank.Object.Position;
            _field.Step();
            Assert.InRange(Vector3.Distance(before, tank.Object.Position), 0, 0.02f);
        }
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(4);
        // The walls end at z = 15, so beyond 20 the whole tank is clear of them.
        Assert.True(tank.Object.Position.Z > 20, "it can't drive out");
    }

    [Fact]
    public void ATankIsIdleSinceItLastDrove()
    {
        var tank = _field.Place(Vector3.Zero);
        // The second round shows that driving sets the idle time back to zero instead of adding to
        // it.
        for (var time = 0; time < 2; time++)
        {
            tank.MoveDirection(Vector2.UnitY);
            _field.StepSeconds(1);
            Assert.InRange(tank.IdleTime, 0, 0.1f);
            tank.MoveDirection(Vector2.Zero);
            _field.StepSeconds(1);
            Assert.InRange(tank.IdleTime, 0.9f, 1.1f);
        }
    }

    [Theory]
    [InlineData(0.003f, 0.003f)]
    [InlineData(-0.2f, 0.0025f)]
    [InlineData(0, 0.0025f)]
    [InlineData(0.5f, 0.0025f)]
    public void ATankComesToRestJustAboveTheGround(float height, float rest)
    {
        var tank = _field.Place(new Vector3(0, height, 0));
        _field.StepSeconds(1);
        // Five decimals tell 0.003 from 0.0025: a tank that hangs this little above its resting
        // height is left there, while one in the ground is lifted and one in the air falls.
        Assert.Equal(rest, tank.Object.Position.Y, 5);
    }

    [Fact]
    public void EffectsAndTheScopeChangeTheStick()
    {
        var tank = _field.Place(Vector3.Zero);
        tank.Effects.MovementModifier.Put(1, 0.3f);
        tank.MoveDirection(new Vector2(0, 5));
        _field.StepSeconds(4);
        // A stick longer than 1 counts as 1, so the speed is 10 × 1.3 = 13 and not five times
        // that.
        Assert.Equal(13, tank.Velocity, 1);
        tank.ScopeButtonState(1);
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(4);
        // The scope leaves a fifth of the speed, 13 × 0.2 = 2.6, on top of the modifier.
        Assert.Equal(2.6f, tank.Velocity, 1);
        tank.Effects.RegistFrozenAmmo(7);
        tank.MoveDirection(Vector2.UnitY);
        _field.StepSeconds(4);
        Assert.Equal(0, tank.Velocity, 1);
    }

    [Fact]
    public void TheSameInputsGiveTheSameBattle()
    {
        var first = Drive();
        // The positions are compared exactly, since a tiny difference would grow with later
        // collisions. Eight distinct positions rule out a match in which the tanks ended up in one
        // place.
        Assert.Equal(first, Drive());
        Assert.Equal(8, first.Distinct().Count());

        static Vector3[] Drive()
        {
            using var field = new Battlefield();
            var tanks = Crowd(field);
            for (var i = 0; i < 300; i++)
                DriveOn(field, tanks, i);
            return [.. tanks.Select(t => t.Object.Position)];
        }
    }

    [Fact]
    public void AStepAllocatesNothingOnceWarm()
    {
        var tanks = Crowd(_field);
        // The first 300 steps let lists reach their size and code be compiled. The measured ones
        // carry on at step 300, so the inputs go on without a jump.
        for (var i = 0; i < 300; i++)
            DriveOn(_field, tanks, i);
        var before = _field.Allocated;
        for (var i = 300; i < 600; i++)
            DriveOn(_field, tanks, i);
        // Lists may still grow a little; one object in each step would exceed this.
        Assert.InRange(_field.Allocated - before, 0, 300 * 16);
    }

    /// <summary>Inputs that wait for a gap in the connection to end, here after a respawn. The tank would drive on for too long in the next
    /// one, and be thrown back.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void AGapDoesNotCountAsLatency(int latency)
    {
        var prediction = new Prediction();
        Add(1, latency + 1);
        // The newest input is latency + 1, so latency inputs are still open after this one; that
        // is the value to keep.
        Acknowledge(1);
        Acknowledge(latency + 1, isDriving: false);
        prediction.Clear();
        // These are ticks 10 to 59. Acknowledging 10 leaves 49 open, which would be taken for
        // latency if Clear didn't mark the gap.
        Add(10, 50);
        Acknowledge(10);
        Assert.InRange(prediction.Latency, latency, latency + 1);

        void Add(int first, int count)
        {
            for (var tick = first; tick < first + count; tick++)
                prediction.Add(new() { Tick = tick }, default, hasFired: false);
        }

        void Acknowledge(int tick, bool isDriving = true) => prediction.Acknowledge(new() { Tick = tick }, isDriving, out _);
    }

    /// <summary>Eight tanks in a small yard, which collide with its walls and with each other.</summary>
    private static TankController[] Crowd(Battlefield field)
    {
        // Four walls, 20 m from the middle and 42 m long, which meet at the corners and close the
        // yard.
        for (var side = 0; side < 4; side++)
        {
            var middle = Maths.Euler(0, side * 90, 0).Rotate(new Vector3(0, 1, 20));
            field.Wall(middle, side % 2 == 0 ? new Vector3(42, 2, 2) : new Vector3(2, 2, 42));
        }
        // Two rows of four: x runs from -12 to 12 in steps of 8, and i / 4 is a whole number, so z
        // is -8 or 8.
        return [.. Enumerable.Range(0, 8).Select(i => field.Place(new Vector3((i % 4 * 8) - 12, 0, (i / 4 * 16) - 8), i * 45))];
    }

    private static void DriveOn(Battlefield field, TankController[] tanks, int step)
    {
        for (var i = 0; i < tanks.Length; i++)
        {
            // The factors run from -3.5 to 3.5 and skip zero, so every turret keeps turning, each
            // at its own rate.
            tanks[i].TurretAngle(step * (i - 3.5f));
            tanks[i].MoveDirection(new Vector2(MathF.Sin((step * 0.05f) + i), 1));
            // The answer isn't used; the call puts the search for a target into the work that is
            // measured and repeated.
            tanks[i].FireHitsTank(tanks[i].FireDirection);
        }
        field.Step();
    }
}
