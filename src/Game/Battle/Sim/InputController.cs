using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Engine.Input;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

/// <summary>Turns the local player's stick, drags, buttons and keys into what the tank is asked to do.</summary>
public sealed partial class InputController : Controller
{
    /// <summary>Seconds until a held fire button fires by itself.</summary>
    private const float TimeToHold = 0.5f;

    private Routine? _tap;
    private IVirtualJoystick? _virtualJoystick;
    private ITouchDrag? _touchDrag;
    private Vector2 _direction;
    private bool _fireActive;
    private int _scopeLevel;
    private double _lastTime;
    private float _currentTouchDelta;
    private float _holdTime;
    private bool _hold;

    /// <summary>How fast the turret's turn follows the finger.</summary>
    public float InputTouchLerpMultiplier { get; set; } = 15;

    /// <summary>The exponent of the part of the turn that grows faster than the drag.</summary>
    public float InputPowerCoefficient { get; set; } = 3;

    /// <summary>The gain on the drag once the finger has moved for a while, and at first.</summary>
    public float InputLinearCoefficient { get; set; } = 6;

    public float LowLinearCoefficient { get; set; } = 0.125f;

    /// <summary>Seconds from the one gain to the other.</summary>
    public float BeginMovingDeltaTimeThreshold { get; set; } = 0.3f;

    /// <summary>The largest turn that one frame asks for, in degrees.</summary>
    public float MaxAngleDeltaPerUpdate { get; set; } = 45;

    public float TouchOverallSensitivity { get; set; } = 1;

    /// <summary>Presses of the fire button count as releases.</summary>
    public bool ShotDisabled { get; set; }

    /// <summary>Neither button nor mouse changes the scope.</summary>
    public bool ScopeDisabled { get; set; }

    public Vector2 JoystickValue => _direction;

    public float TurretRotation { get; private set; }

    public bool ScopeActive => _scopeLevel > 0;

    public bool HoldingFire => _holdTime > TimeToHold;

    /// <summary>What is turned while aiming far away is a part of it.</summary>
    private float Sensitivity => ScopeActive ? TouchOverallSensitivity / (3 * _scopeLevel) : TouchOverallSensitivity;

    public void FirePress(bool pressed) => Controllable?.FireButtonState(pressed && !ShotDisabled);

    /// <summary>Left is the button under the left thumb.</summary>
    public void FireTap(bool isLeft)
    {
        _tap = StartRoutine(FirePressTap());
        if (isLeft)
            Analytics.TrackLeftShotBtnClick();
    }

    public void FireHold(bool hold)
    {
        if (HoldingFire)
            FirePress(false);
        if (Controllable is not { AllowFireHold: true })
            return;
        _hold = hold;
        _holdTime = 0;
    }

    /// <summary>A fire button that is dragged before it fires by itself starts to count anew.</summary>
    public void DraggedShootButton()
    {
        if (!HoldingFire)
            _holdTime = 0;
    }

    /// <summary>On to the next scope level, and from the last one off.</summary>
    public void ScopePress()
    {
        if (Controllable == null || ScopeDisabled)
            return;
        SetScope(_scopeLevel < Controllable.MaxScopeLevel ? _scopeLevel + 1 : 0);
        HapticFeedback.GenerateFeedback(HapticFeedback.FeedbackType.LIGHT);
    }

    public void SetScope(int level)
    {
        if (level == _scopeLevel)
            return;
        _scopeLevel = level;
        Controllable?.ScopeButtonState(level);
    }

    public void DeactivateScope() => SetScope(0);

    public void ForceInput(float turretRotation, bool fireState)
    {
        TurretRotation = turretRotation;
        _fireActive = fireState;
    }

    protected override void OnStart()
    {
        // A script may have put it away already.
        _virtualJoystick = Host.Scenes.FindAll<IVirtualJoystick>(inactive: true).FirstOrDefault();
        _touchDrag = Host.Scenes.Find<ITouchDrag>();
        if (_touchDrag == null)
            return;
        _touchDrag.TapHappened += _ => FireTap(false);
        _touchDrag.PressureHappened += () => FireTap(false);
    }

    protected override void Process()
    {
        if (Controllable == null)
            return;
        var delta = (float)Math.Clamp(Clock.SinceStart.TotalSeconds - _lastTime, 0, Clock.PhysicsDelta);
        _lastTime = Clock.SinceStart.TotalSeconds;
        _direction = _virtualJoystick is { Enabled: true } ? _virtualJoystick.InputValue : Vector2.Zero;
        ReadMouse(Host.Get<Devices>());
        Controllable.TouchedScreen(AimsWithMouse || _touchDrag is { IsDragging: true });
        ReadKeys();
        if (_hold)
            _holdTime += Clock.Delta;
        if (HoldingFire)
            FirePress(true);
        Controllable.MoveDirection(_direction);
        TurnTurret(delta);
    }

    private void TurnTurret(float delta)
    {
        var way = _touchDrag is null or { Enabled: true } ? Host.Get<Devices>().MouseWay.X : 0;
        if (way != 0)
        {
            _currentTouchDelta = 0;
            TurretRotation += way * TurnPerStep * Sensitivity;
        }
        var (drag, gain) = (0f, LowLinearCoefficient);
        if (_touchDrag is { IsDragging: true })
        {
            var moving = (float)(Clock.UnscaledTime - _touchDrag.StartedMovingTime) / BeginMovingDeltaTimeThreshold;
            (drag, gain) = (_touchDrag.InputDelta.X, Maths.Lerp(LowLinearCoefficient, InputLinearCoefficient, moving));
        }
        var turn = (gain * drag) + (MathF.CopySign(1, drag) * MathF.Pow(MathF.Abs(drag), InputPowerCoefficient));
        turn = Math.Clamp(turn, -MaxAngleDeltaPerUpdate, MaxAngleDeltaPerUpdate) * Sensitivity;
        _currentTouchDelta = Maths.Lerp(_currentTouchDelta, turn, delta * InputTouchLerpMultiplier);
        TurretRotation += _currentTouchDelta;
        Controllable!.TurretAngle(TurretRotation);
    }

    /// <summary>Holds the trigger until an input tick has carried it, and on while a key does.</summary>
    private IEnumerator FirePressTap()
    {
        FirePress(true);
        yield return Wait.PhysicsStep;
        yield return Wait.PhysicsStep;
        if (!_fireActive)
            FirePress(false);
    }
}
