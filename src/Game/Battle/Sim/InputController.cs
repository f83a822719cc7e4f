using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Engine.Input;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

/// <summary>Translates the local player's joystick, drags, buttons and keys into commands to the tank.</summary>
public sealed partial class InputController : Controller
{
    /// <summary>Seconds until a held fire button starts to repeat.</summary>
    private const float TimeToHold = 0.5f;

    private Routine? _tap;
    private IVirtualJoystick? _virtualJoystick;
    private ITouchDrag? _touchDrag;
    private Vector2 _direction;
    private bool _fireActive;
    private int _scopeLevel;
    private float _holdTime;
    private bool _hold;

    /// <summary>Smoothing of the turret's rotation; higher follows the finger faster.</summary>
    public float InputTouchLerpMultiplier { get; set; } = 15;

    /// <summary>Exponent of the non-linear part of the rotation.</summary>
    public float InputPowerCoefficient { get; set; } = 3;

    /// <summary>Linear gain of a drag, reached after <see cref="BeginMovingDeltaTimeThreshold"/>. It starts with
    /// <see cref="LowLinearCoefficient"/>, for precision.</summary>
    public float InputLinearCoefficient { get; set; } = 6;

    public float LowLinearCoefficient { get; set; } = 0.125f;

    /// <summary>Seconds over which the gain grows.</summary>
    public float BeginMovingDeltaTimeThreshold { get; set; } = 0.3f;

    /// <summary>Maximum rotation per frame in degrees.</summary>
    public float MaxAngleDeltaPerUpdate { get; set; } = 45;

    public float TouchOverallSensitivity { get; set; } = 1;

    /// <summary>While true, the fire button has no effect.</summary>
    public bool ShotDisabled { get; set; }

    /// <summary>While true, the scope can't be changed.</summary>
    public bool ScopeDisabled { get; set; }

    public Vector2 JoystickValue => _direction;

    public float TurretRotation { get; private set; }

    public bool ScopeActive => _scopeLevel > 0;

    public bool HoldingFire => _holdTime > TimeToHold;

    /// <summary>Reduced while the scope is active.</summary>
    private float Sensitivity => ScopeActive ? TouchOverallSensitivity / (3 * _scopeLevel) : TouchOverallSensitivity;

    /// <summary>Passes new input on before the tank's step, so that the tank obeys in the same frame.</summary>
    public void PassOnNewInput()
    {
        if (!Enabled || Controllable == null || Host.Get<Devices>().RestTime > 0)
            return;
        ReadKeys();
        Steer(Controllable, isBeforeStep: true);
    }

    public void FirePress(bool pressed) => Controllable?.FireButtonState(pressed && !ShotDisabled);

    /// <summary><paramref name="isLeft"/> for the second fire button on the screen's left side.</summary>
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

    /// <summary>Dragging the fire button restarts the time until it repeats.</summary>
    public void DraggedShootButton()
    {
        if (!HoldingFire)
            _holdTime = 0;
    }

    /// <summary>Switches to the next scope level, or off after the last one.</summary>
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
        // The joystick may be inactive already.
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
        ReadMouse(Host.Get<Devices>());
        Controllable.TouchedScreen(AimsWithMouse || _touchDrag is { IsDragging: true });
        ReadKeys();
        if (_hold)
            _holdTime += Clock.Delta;
        if (HoldingFire)
            FirePress(true);
        Steer(Controllable);
        TurnTurret();
    }

    /// <summary>A key that was released within the frame counts for this frame's steps only.</summary>
    private void Steer(Controllable tank, bool isBeforeStep = false)
    {
        _direction = _virtualJoystick is { Enabled: true } ? _virtualJoystick.InputValue : Vector2.Zero;
        if (_virtualJoystick is null or { Enabled: true })
            ReadDirection(isBeforeStep);
        tank.MoveDirection(_direction);
    }

    private void TurnTurret()
    {
        var way = _touchDrag is null or { Enabled: true } ? Host.Get<Devices>().MouseWay.X : 0;
        if (way != 0)
        {
            _dragAhead = 0;
            TurretRotation += way * TurnPerStep * Sensitivity;
        }
        TurretRotation += FollowDrag();
        Controllable!.TurretAngle(TurretRotation);
    }

    /// <summary>Holds the trigger for two physics steps, so that an input tick sees it; longer while a fire key is held.</summary>
    private IEnumerator FirePressTap()
    {
        FirePress(true);
        yield return Wait.PhysicsStep;
        yield return Wait.PhysicsStep;
        if (!_fireActive)
            FirePress(false);
    }
}
