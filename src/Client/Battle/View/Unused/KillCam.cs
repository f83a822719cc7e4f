using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Unused;

/// <summary>Kill camera: follows a shell to its target, is pushed back by the explosion, and circles the wreck. It has a camera of its own,
/// which replaces the others while its object is active.</summary>
public sealed partial class KillCam : SlowMotion
{
    /// <summary>Maximum time step in seconds.</summary>
    private const float MaxStep = 0.02f;

    /// <summary>Minimum strength at which a blur is rendered.</summary>
    private const float MinBlur = 0.1f;

    private readonly RadialBlur _radialBlur = new() { Enabled = false };
    private readonly Blur _blur = new() { Enabled = false };
    private Camera _baseCamera = null!;
    private SceneObject _bullet = null!;
    private SceneObject? _target;
    private Vector3 _hitPoint;
    private Vector3 _startPosition;
    private Vector3 _camOffset;
    private Vector3 _camOffsetVelocity;
    private float _bulletCurrentSpeed;

    /// <summary>Raised when the shell has reached its target.</summary>
    public event Action? Finished;

    /// <summary>True while the shell is flying.</summary>
    public bool Running { get; private set; }

    /// <summary>Progress of the flight from 0 to 1.</summary>
    public float NormalPosition { get; private set; }

    public Camera MainCamera => _baseCamera;

    // Curves over the progress of the flight.

    public Curve TimeScaleCurve { get; init; } = Curve.Smooth((0, 0.5f), (0.15f, 0.22f), (0.8f, 0.3f), (1, 0.08f));

    public Curve FollowDistance { get; init; } = Curve.Smooth((0, 2.4f), (0.3f, 3.4f), (0.85f, 2.6f), (1, 5));

    public Curve MotionBlurCurve { get; init; } = Curve.Smooth((0, 0), (0.2f, 0.5f), (0.85f, 0.6f), (1, 0));

    public Curve BlurCurve { get; init; } = Curve.Linear((0, 0.8f), (0.06f, 0));

    /// <summary>Final speed of the shell, as a share of the distance per second.</summary>
    public float BulletSpeed { get; init; } = 1;

    public float BulletAcceleration { get; init; } = 7;

    /// <summary>Metres from the gun at which the animation starts.</summary>
    public float BulletStartOffset { get; init; } = 3;

    /// <summary>Initial sideways offset of the camera from the shell's path, from which it swings like on a spring.</summary>
    public Vector2 CamSideAmplitude { get; init; } = new(1.6f, 0.7f);

    public Vector3 StartOffsetVelocity { get; init; } = new(-1, 0.4f, 0);

    public float CamSideSpeed { get; init; } = 2.4f;

    public float CamSideFriction { get; init; } = 2.6f;

    /// <summary>Roll of the camera in proportion to its sideways movement.</summary>
    public float CamRoll { get; init; } = 0.1f;

    public float CamLookSpeed { get; init; } = 9;

    /// <summary>Distance in front of the shell at which the camera looks, in metres.</summary>
    public float CamLookForward { get; init; } = 9;

    public float CamStartFov { get; init; } = 62;

    public float CamEndFov { get; init; } = 44;

    /// <summary>Distance that the explosion pushes the camera back, in metres.</summary>
    public float HitViewPullback { get; init; } = 5;

    public void Show(SceneObject target) => Show(Object, target, Vector3.Zero);

    /// <summary>Shows a shot from an object to a point in the target's local space.</summary>
    public void Show(SceneObject start, SceneObject target, Vector3 hitPoint)
    {
        Active = true;
        (_target, _hitPoint, _startPosition) = (target, hitPoint, start.Position);
        var way = Aim - _startPosition;
        (NormalPosition, _bulletCurrentSpeed, Running, _death) =
            (MathF.Min(1, BulletStartOffset / MathF.Max(way.Length(), 0.01f)), 0, true, false);
        (_camOffset, _camOffsetVelocity) = (new(CamSideAmplitude, 0), StartOffsetVelocity * CamSideSpeed);
        var turn = Maths.LookRotation(way);
        _bullet.SetPose(_startPosition, turn);
        _bullet.Active = true;
        _baseCamera.Object.SetPose(_startPosition + turn.Rotate(_camOffset), turn);
        _baseCamera.FieldOfView = CamStartFov;
        TimeScale = TimeScaleCurve.At(0);
    }

    /// <summary>Starts after a short delay, so that the scene can be loaded.</summary>
    public void ShowDelay(SceneObject target)
    {
        Active = true;
        StartRoutine(Wait());

        IEnumerator Wait()
        {
            yield return Engine.Routines.Wait.Seconds(0.05f);
            Show(target);
        }
    }

    public void Hide() => Active = false;

    /// <summary>Restores the time scale at once, and the picture after this frame.</summary>
    public void Reset()
    {
        TimeScale = 1;
        (Running, _death) = (false, false);
        StartRoutine(Leave());

        IEnumerator Leave()
        {
            yield return Wait.EndOfFrame;
            Hide();
        }
    }

    protected override void Build()
    {
        _bullet = BattleEffects.MakeFlyingShell();
        _bullet.Active = false;
        _baseCamera = new Camera { Order = 1, Near = 0.1f, Components = { _radialBlur, _blur } };
        Object.AddChild(_bullet);
        Object.AddChild(_baseCamera.Object);
    }

    protected override void OnFrame()
    {
        if (!_target.Exists())
            return;
        if (Running)
            Chase(MathF.Min(Clock.UnscaledDelta, MaxStep));
        else if (_death)
            Drift(MathF.Min(Clock.UnscaledDelta, MaxStep));
    }

    private Vector3 Aim => _target!.ToWorld(_hitPoint);

    private void Chase(float delta)
    {
        var (aim, camera) = (Aim, _baseCamera.Object);
        _bulletCurrentSpeed = Maths.Lerp(_bulletCurrentSpeed, BulletSpeed, delta * BulletAcceleration);
        NormalPosition = MathF.Min(1, NormalPosition + (_bulletCurrentSpeed * Clock.Delta));
        var (n, turn) = (NormalPosition, Maths.LookRotation(aim - _startPosition));
        var place = Vector3.Lerp(_startPosition, aim, n);
        _bullet.SetPose(place, turn);
        TimeScale = TimeScaleCurve.At(n);
        Blur(MotionBlurCurve.At(n), BlurCurve.At(n));
        _camOffsetVelocity -= _camOffset * CamSideFriction * delta;
        _camOffset += _camOffsetVelocity * delta;
        camera.Position = place + turn.Rotate(_camOffset - (Vector3.UnitZ * FollowDistance.At(n)));
        _baseCamera.FieldOfView = Maths.Lerp(CamStartFov, CamEndFov, n);
        _baseCamera.Subject = place;
        var ahead = place - camera.Position + (turn.Rotate(Vector3.UnitZ) * CamLookForward);
        var up = Vector3.UnitY + (camera.Right * MathF.Sign(_camOffset.X) * _camOffset.Length() * CamRoll);
        camera.Rotation = Maths.Slerp(camera.Rotation, Maths.LookRotation(ahead, up), delta * CamLookSpeed);
        if (n >= 1)
            Arrive();
    }

    private void Blur(float radial, float plain)
    {
        (_radialBlur.Strength, _radialBlur.Enabled) = (radial, radial > MinBlur);
        (_blur.Strength, _blur.Enabled) = (plain, plain > MinBlur);
    }
}
