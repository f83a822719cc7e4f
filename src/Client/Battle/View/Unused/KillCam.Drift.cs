using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.View.Unused;

// After the hit: the camera shakes, and then circles the wreck or moves to a fixed position.
public sealed partial class KillCam
{
    /// <summary>Time scale from which the slow motion ends.</summary>
    private const float NearlyWhole = 0.99f;

    private bool _death;
    private float _deathCurrentTime;
    private float _deathCamDirection = 1;
    private Vector3 _velocity;
    private Quaternion _deathLookTarget;
    private (Vector3 Position, Quaternion Rotation) _restoreStart;
    private float _restoreTime;

    /// <summary>Speed at which the time scale returns to normal.</summary>
    public float TimeScaleRecoverSpeed { get; init; } = 1.1f;

    public float DeathFovSpeed { get; init; } = 1;

    public float DeathFovIntensity { get; init; } = 1;

    public Curve DeathFovCurve { get; init; } = Curve.Smooth((0, 44), (0.25f, 56), (4, 38));

    /// <summary>Distance, evasion, rotation and damping of the camera's movement around the wreck.</summary>
    public float DeathCamMaxDistance { get; init; } = 16;

    public float DeathCamEvade { get; init; } = -4;

    public float DeathCamRotate { get; init; } = 5;

    public float DeathCamFriction { get; init; } = 2.5f;

    /// <summary>Seconds for which the camera looks at the wreck.</summary>
    public float DeathCamLookDuration { get; init; } = 5;

    public float DeathCamShakeIntensity { get; init; } = 0.22f;

    public float DeathCamShakeDuration { get; init; } = 0.9f;

    /// <summary>Factor for the direction after each use; -1 alternates it.</summary>
    public float DeathCamTurn { get; init; } = -1;

    /// <summary>Final position of the camera; null makes it circle the wreck.</summary>
    public SceneObject? EndPos { get; init; }

    public Curve RestoreCurve { get; init; } = Curve.Ease(0, 1, 2);

    private void Arrive()
    {
        var camera = _baseCamera.Object;
        (Running, _death) = (false, true);
        (_velocity, _deathCurrentTime, _restoreTime) = (Vector3.Zero, 0, 0);
        _deathCamDirection *= DeathCamTurn;
        camera.Position -= camera.Forward * HitViewPullback;
        _restoreStart = (camera.Position, camera.Rotation);
        _deathLookTarget = camera.Rotation;
        _bullet.Active = false;
        Blur(0, 0);
        Finished?.Invoke();
    }

    private void Drift(float delta)
    {
        var camera = _baseCamera.Object;
        TimeScale = TimeScale > NearlyWhole ? 1 : Maths.Lerp(TimeScale, 1, delta * TimeScaleRecoverSpeed);
        if (EndPos.Exists())
            Glide(camera, EndPos);
        else
            GoAround(camera);
        var shaking = 1 - (_deathCurrentTime / DeathCamShakeDuration);
        if (shaking > 0)
            camera.Position += Host.Random.InsideSphere(DeathCamShakeIntensity * shaking);
        _deathCurrentTime += Clock.Delta;
    }

    private void Glide(SceneObject camera, SceneObject end)
    {
        _restoreTime += Clock.UnscaledDelta;
        var part = RestoreCurve.At(_restoreTime);
        _baseCamera.FieldOfView = Maths.Lerp(_baseCamera.FieldOfView, CamEndFov, part);
        camera.SetPose(Maths.Lerp(_restoreStart.Position, end.Position, part), Maths.Nlerp(_restoreStart.Rotation, end.Rotation, part));
    }

    private void GoAround(SceneObject camera)
    {
        var (way, step) = (Aim - camera.Position, Clock.Delta);
        _baseCamera.FieldOfView = DeathFovCurve.At(DeathFovSpeed * _deathCurrentTime) * DeathFovIntensity;
        var wanted = Vector3.Zero;
        if (_deathCurrentTime <= DeathCamLookDuration)
        {
            var nearness = (DeathCamMaxDistance - way.Length()) / DeathCamMaxDistance;
            wanted = ((camera.Forward * DeathCamEvade) + (camera.Right * DeathCamRotate * _deathCamDirection)) * nearness;
            _deathLookTarget = Maths.LookRotation(way);
        }
        _velocity += (wanted - _velocity) * MathF.Min(1, DeathCamFriction * step);
        camera.SetPose(camera.Position + (_velocity * step), Maths.Nlerp(camera.Rotation, _deathLookTarget, CamLookSpeed * step));
    }
}
