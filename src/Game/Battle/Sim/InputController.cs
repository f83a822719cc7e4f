using Duskroll.Battle.Net;
using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

// The way of a pressed key, from the device to all players' screens. An offline match needs the first four steps, and there StepOffline
// replaces StepPredicted.
//
//   where              method                                            effect
//   player's client    NativeWindow.ReadEvents, Devices.Advance          the key is down in this frame
//   player's client    InputController.OnInput                           the tank's controls are set: the input of the next ticks
//   player's client    TankController.StepPredicted, ApplyInput          the tank obeys, one tick in each physics step of the frame
//   player's client    PresentToLocalPlayer, TankClientVisual            camera, sight and model follow in the same frame
//   player's client    Prediction.Send                                   the inputs are sent, three at a time
//   server             ServerRegisterUserInput, StepAsAuthority          the tank obeys there; its state is sent to all clients
//   player's client    ReadState, Prediction.Acknowledge, Replay         the prediction is confirmed, or corrected
//   other clients      ReadState, DeadReckoning.Step                     the tank is shown where it must be by now

/// <summary>Translates the local player's joystick, drags, buttons and keys into commands to the tank.</summary>
public sealed partial class InputController : Controller
{
    /// <summary>Seconds until a held fire button starts to repeat.</summary>
    private const float TimeToHold = 0.5f;

    private IVirtualJoystick? _virtualJoystick;
    private ITouchDrag? _touchDrag;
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

    /// <summary>Movement input of the joystick and the keys.</summary>
    public Vector2 JoystickValue { get; private set; }

    public float TurretRotation { get; private set; }

    /// <summary>True while the player aims with the captured mouse. This counts as a continuous drag: the aim is fixed in world
    /// space.</summary>
    public bool AimsWithMouse { get; private set; }

    public bool ScopeActive => _scopeLevel > 0;

    public bool HoldingFire => _holdTime > TimeToHold;

    /// <summary>Reduced while the scope is active.</summary>
    private float Sensitivity => ScopeActive ? TouchOverallSensitivity / (3 * _scopeLevel) : TouchOverallSensitivity;

    public void FirePress(bool pressed) => Controllable?.FireButtonState(pressed && !ShotDisabled);

    /// <summary><paramref name="isLeft"/> for the second fire button on the screen's left side.</summary>
    public void FireTap(bool isLeft)
    {
        FirePress(true);
        if (isLeft)
            Analytics.TrackLeftShotBtnClick();
    }

    public void FireHold(bool hold)
    {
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
        FirePress(fireState);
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

    protected override void OnInput()
    {
        if (Controllable is not { } tank)
            return;
        var devices = Host.Get<Devices>();
        if (_hold)
            _holdTime += Clock.Delta;
        var (stick, fires) = (_virtualJoystick is { Enabled: true } ? _virtualJoystick.InputValue : Vector2.Zero, HoldingFire);
        if (!Device.IsPhone)
            ReadKeys(devices, ref stick, ref fires);
        JoystickValue = stick;
        FirePress(fires);
        tank.MoveDirection(stick);
        AimsWithMouse = devices.Touches.Count == 0 && (AimsWithMouse || devices.IsMouseCaught);
        tank.TouchedScreen(AimsWithMouse || _touchDrag is { IsDragging: true });
        TurnTurret(devices.MouseWay.X);
        tank.TurretAngle(TurretRotation);
    }

    private void TurnTurret(float way)
    {
        if (way != 0 && _touchDrag is null or { Enabled: true })
        {
            _dragAhead = 0;
            TurretRotation += way * TurnPerStep * Sensitivity;
        }
        TurretRotation += FollowDrag();
    }
}
