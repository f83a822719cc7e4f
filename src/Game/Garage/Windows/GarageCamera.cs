using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Animation;

namespace Duskroll.Garage.Windows;

/// Circles the tank in the garage: a drag turns it, two fingers bring it nearer, and left alone it goes on slowly by itself.
/// The evening stays behind the tank from wherever one looks.
public sealed class GarageCamera : Orbitable
{
    private const float InitialYaw = 236;
    private const float InitialPitch = 4.5f;
    private const float FovMin = 26;
    private const float FovMax = 42;
    private const float TransitionTime = 0.4f;
    private const float IdleTime = 5;

    /// Degrees that a drag turns in one frame at most.
    private const float MostTurn = 30;

    private static readonly Curve _transition = Curve.Ease(0, 1, TransitionTime);

    private float _yaw = InitialYaw;
    private float _pitch = InitialPitch;
    private float _fov = FovMax;
    private float _tilt;
    private float _idleTimer;
    private Framing _framing;
    private Routine? _shift;
    private Routine? _zoom;

    /// What turns with the camera.
    public required SceneObject Surroundings { get; init; }

    public required TouchDrag TouchDrag { get; init; }

    /// Where in the picture the tank stands; the camera glides from one to another.
    public Framing Framed
    {
        get => _framing;
        set
        {
            if (_framing == value)
                return;
            _framing = value;
            ResetFov();
            _shift?.Stop();
            _shift = StartRoutine(Shift(VisualOffset, _tilt));
        }
    }

    /// Looks at the tank from there, until the player turns it.
    public void LookFrom(float yaw, float pitch)
    {
        // The short way round.
        _yaw += Maths.DeltaAngle(_yaw, yaw);
        _pitch = SetRotation(_yaw, pitch);
        _idleTimer = 0;
    }

    public void LookFromFront() => LookFrom(InitialYaw, InitialPitch);

    public void ResetFov()
    {
        if (Camera is not { ActiveInScene: true, Enabled: true })
            return;
        _zoom?.Stop();
        _zoom = StartRoutine(Widen());
    }

    protected override void OnStart()
    {
        Drag = 8;
        _pitch = InstantRotation(_yaw, _pitch);
        (VisualOffset, _tilt) = (_framing.Offset, _framing.Tilt);
    }

    protected override void OnAfterFrame()
    {
        FollowFingers();
        base.OnAfterFrame();
        Camera!.FieldOfView = _fov;
        ShiftPicture(VisualOffset * Distance, new(_tilt, 0, 0));
        Surroundings.LocalRotation = Maths.Euler(0, CurrentRotationY, 0);
    }

    private void FollowFingers()
    {
        if (TouchDrag is { IsDragging: true, Fingers: [var first, var second, ..] })
        {
            var before = Vector2.Distance(first.LastPosition, second.LastPosition);
            var after = Vector2.Distance(first.LastPosition + first.InputDelta, second.LastPosition + second.InputDelta);
            const float range = FovMax - FovMin;
            _fov = Math.Clamp(_fov + ((before - after) * MathF.Abs(range - _fov) / (2 * range)), FovMin, FovMax);
        }
        else if (TouchDrag is { IsDragging: true, InputDelta: var way } && way != default)
        {
            _yaw += Math.Clamp(way.X * 2, -MostTurn, MostTurn);
            _pitch = SetRotation(_yaw, _pitch - Math.Clamp(way.Y, -MostTurn, MostTurn));
            _idleTimer = 0;
        }
        _idleTimer += Clock.Delta;
        if (_idleTimer > IdleTime)
            SetRotation(_yaw += Clock.Delta, _pitch);
    }

    private IEnumerator Widen()
    {
        for (var elapsed = 0f; elapsed < TransitionTime;)
        {
            elapsed += Clock.Delta;
            _fov = Maths.Lerp(_fov, FovMax, _transition.At(elapsed));
            yield return null;
        }
        _fov = FovMax;
    }

    private IEnumerator Shift(Vector3 offset, float tilt)
    {
        for (var elapsed = 0f; elapsed < TransitionTime;)
        {
            elapsed += Clock.Delta;
            var part = _transition.At(elapsed);
            VisualOffset = Maths.Lerp(offset, _framing.Offset, part);
            _tilt = Maths.Lerp(tilt, _framing.Tilt, part);
            yield return null;
        }
    }

    /// How far to the right and up the tank stands, for each metre that it is away, and degrees by which the picture is tilted
    /// upwards.
    public readonly record struct Framing(Vector3 Offset, float Tilt);
}
