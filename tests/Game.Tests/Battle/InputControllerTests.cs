/*
 * Checks how keys, mouse, taps and drags become movement, shots, turret turns and scope levels of
 * the player's tank. Key and mouse events are posted to Devices and take effect when the field
 * steps; touch input comes from a FakeDrag whose values the tests set. The tank starts with three
 * shells, and many tests tell from that count whether a shot was fired. StepFrame runs a frame of
 * a chosen length, for the cases where frames and physics steps don't coincide.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;

namespace Duskroll.Tests.Battle;

public sealed class InputControllerTests : IDisposable
{
    private readonly Battlefield _field = new();
    private readonly FakeDrag _drag;
    private readonly InputController _input;
    private readonly TankController _tank;

    /// <summary>
    /// The drag is in the scene before the controller that listens to it, and the step at the end
    /// lets all of them start before a test sends input.
    /// </summary>
    public InputControllerTests()
    {
        _drag = _field.Host.Scenes.Current.Add(new FakeDrag());
        _input = _field.Host.Scenes.Current.Add(new InputController());
        _tank = _field.Place(Vector3.Zero, isPlayer: true);
        _field.Step();
    }

    private Devices Devices => _field.Host.Get<Devices>();

    public void Dispose() => _field.Dispose();

    [Fact]
    public void KeysDriveFireAndZoom()
    {
        Devices.Post(InputEvent.KeyDown(Key.W));
        _field.StepSeconds(2);
        Assert.InRange(_tank.Velocity, 9, 10);
        Devices.Post(InputEvent.KeyUp(Key.W));
        Devices.Post(InputEvent.KeyDown(Key.D));
        _field.StepSeconds(1);
        // With W released the tank slows down almost to a stop within the second, while D turns
        // the hull.
        Assert.InRange(_tank.Velocity, 0, 2);
        Assert.InRange(_tank.Object.Angles.Y, 30, 60);

        // A key that is pressed and released between two frames still fires.
        Devices.Post(InputEvent.KeyDown(Key.Space));
        Devices.Post(InputEvent.KeyUp(Key.Space));
        _field.Step(60);
        Assert.Equal(2, _tank.Shells);

        // A right click goes one level closer, and the click after the last level leaves the
        // scope: 1, 2, then 0.
        foreach (var level in new[] { 1, 2, 0 })
        {
            Devices.Post(InputEvent.MouseDown(Vector2.Zero, MouseButton.Right));
            Devices.Post(InputEvent.MouseUp(Vector2.Zero, MouseButton.Right));
            _field.Step();
            Assert.Equal(level, _tank.ScopeLevel);
        }
    }

    /// <summary>A slow frame also counts keys that were released within it.</summary>
    [Fact]
    public void TheTankObeysInTheFrameOfThePress()
    {
        foreach (var key in (Key[])[Key.W, Key.Space])
        {
            Devices.Post(InputEvent.KeyDown(key));
            Devices.Post(InputEvent.KeyUp(key));
        }
        Devices.IsMouseCaught = true;
        Devices.Post(InputEvent.MousePush(new(100, 0)));
        _field.Step();
        // The speed after the first frame is kept for comparison. W was already released within
        // that frame, so the next one must slow the tank down.
        var speed = _tank.Velocity;
        Assert.Equal((true, true, 2), (speed > 0, _tank.TurretTransform.Angles.Y > 0, _tank.Shells));
        _field.Step();
        Assert.True(_tank.Velocity < speed);
    }

    [Fact]
    public void AKeyThatStaysDownIsOnePull()
    {
        // The first pull finds a loaded gun, the second comes while it still reloads. Holding the
        // key for six steps must give one answer in both cases, not one a step.
        foreach (var isLoaded in (bool[])[true, false])
        {
            _field.Hud.Told.Clear();
            Devices.Post(InputEvent.KeyDown(Key.Space));
            _field.Step(6);
            Devices.Post(InputEvent.KeyUp(Key.Space));
            _field.Step(2);
            Assert.Equal([isLoaded ? "shot" : "not loaded"], _field.Hud.Told.Where(line => line is "shot" or "not loaded"));
        }
    }

    /// <summary>A fast screen shows about five frames in each physics step. The other sounds become quieter for the shot, not for the
    /// trigger, which has no effect before the match begins.</summary>
    [Fact]
    public void AShotIsNotLostBetweenTwoSteps()
    {
        _field.Hud.Told.Clear();
        Devices.Post(InputEvent.KeyDown(Key.Space));
        _field.StepFrame(1 / 144f);
        _field.StepFrame(1 / 144f);
        Devices.Post(InputEvent.KeyUp(Key.Space));
        _field.StepFrame(1 / 144f);
        // Three frames of 1/144 s are about 0.02 s, shorter than a physics step, so nothing has
        // been fired yet although the key is already up. The trigger has to be remembered until
        // the next step, which then fires exactly once.
        Assert.Equal((3, 0), (_tank.Shells, CountShots()));
        _field.Step(2);
        Assert.Equal((2, 1), (_tank.Shells, CountShots()));

        int CountShots() => _field.Hud.Told.Count(static line => line == "shot");
    }

    [Fact]
    public void ATapHoldsTheTriggerUntilATickHasCarriedIt()
    {
        _drag.Tap();
        // The tap itself fires nothing; the shell leaves in one of the steps that follow.
        Assert.Equal(3, _tank.Shells);
        _field.Step(30);
        Assert.Equal(2, _tank.Shells);
        _input.ShotDisabled = true;
        _drag.Tap();
        _field.Step(30);
        Assert.Equal(2, _tank.Shells);
    }

    [Fact]
    public void AHeldButtonFiresByItselfWhereTheTankAllowsIt()
    {
        // The tank doesn't allow holding yet, so this does nothing, and the hold is asked for
        // again once it is allowed.
        _input.FireHold(true);
        _field.StepSeconds(1);
        Assert.Equal(3, _tank.Shells);
        _tank.AllowFireHold = true;
        _input.FireHold(true);
        _field.StepSeconds(0.4f);
        // A hold begins to fire only after a delay longer than 0.4 s. By 1.6 s two shells are
        // gone, and after the release the last one stays.
        Assert.Equal(3, _tank.Shells);
        _field.StepSeconds(1.2f);
        Assert.Equal(1, _tank.Shells);
        _input.FireHold(false);
        _field.StepSeconds(2);
        Assert.Equal(1, _tank.Shells);
    }

    // A drag of 2 units within 0.15 s asks for 3.0625 × 2 + 2³ degrees; the turret turns by a quarter of that in a frame.
    [Theory]
    [InlineData(2, 0, 14.125f)]
    [InlineData(-2, 0, -14.125f)]
    [InlineData(50, 0, 45)]
    [InlineData(2, 2, 14.125f / 6)]
    public void ADragTurnsTheTurret(float drag, int scope, float degrees)
    {
        _input.SetScope(scope);
        // The coming frame ends 1/60 s from now, so the drag is exactly 0.15 s old when the
        // controller reads it. For 2 units that gives 6.125 + 8 = 14.125 degrees, of which the
        // frame turns 3.53. A drag of 50 is cut to 45, and scope level 2 divides the angle by 6.
        _drag.StartedMovingTime = _field.Host.Clock.UnscaledTime + (1.0 / 60) - 0.15;
        (_drag.IsDragging, _drag.InputDelta) = (true, new Vector2(drag, 0));
        _field.StepFrame(1f / 60);
        Assert.Equal(degrees / 4, _input.TurretRotation, 2);
    }

    /// <summary>The same swipe turns the turret equally far at any frame rate.</summary>
    [Fact]
    public void ASwipeTurnsTheTurretAsFarOnASlowMachine()
    {
        var turns = new List<float>();
        foreach (var rate in (int[])[10, 30, 60, 140])
        {
            // Each rate must start from a turret at 0, or the turns would add up.
            _input.ForceInput(0, false);
            (_drag.IsDragging, _drag.StartedMovingTime) = (true, 0);
            for (var frame = 0; frame < 2 * rate; frame++)
            {
                // The swipe lasts 0.2 s and adds up to 12 units at each rate: 2 frames of 6 at 10
                // a second, 12 frames of 1 at 60. The rest of the two seconds lets the turret
                // finish its turn.
                var isMoving = frame < rate * 0.2;
                _drag.InputDelta = new Vector2(isMoving ? 60f / rate : 0, 0);
                if (frame == 0)
                    _drag.StartedMovingTime = _field.Host.Clock.UnscaledTime + (1.0 / rate);
                _field.StepFrame(1f / rate);
            }
            turns.Add(_input.TurretRotation);
        }
        // The slowest rate is the measure, and the others may differ from it by 5 percent.
        Assert.All(turns, turn => Assert.InRange(turn, turns[0] * 0.95f, turns[0] * 1.05f));
    }

    [Fact]
    public void DeathEndsTheScope()
    {
        _input.SetScope(1);
        _tank.ClientKilled(_field.Place(new Vector3(0, 0, 40)), false);
        Assert.Equal((0, false), (_tank.ScopeLevel, _input.ScopeActive));
        // A dead tank must not get the scope back by a new press.
        _input.ScopePress();
        Assert.Equal(0, _tank.ScopeLevel);
    }

    /// <summary>
    /// Gives the controller a touch drag without fingers or a screen. Nothing here clears
    /// InputDelta after a frame, so a test that wants the drag to rest must set it to zero itself.
    /// </summary>
    private sealed class FakeDrag : Component, ITouchDrag
    {
        public event Action<Vector2>? TapHappened;

        /// <summary>
        /// The interface asks for this event, but no test raises it, so subscribers are simply
        /// dropped.
        /// </summary>
        public event Action? PressureHappened
        {
            add { }
            remove { }
        }

        public bool IsDragging { get; set; }

        public Vector2 InputDelta { get; set; }

        public double StartedMovingTime { get; set; }

        public void Tap() => TapHappened?.Invoke(Vector2.Zero);
    }
}
