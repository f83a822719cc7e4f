using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.View.Unused;

// After the strike: the camera is shaken, and drifts around the wreck or glides to a place of its own.
public sealed partial class KillCam
{
    /// <summary>So near to its own speed time is itself again.</summary>
    private const float NearlyWhole = 0.99f;

    private bool _death;
    private float _deathCurrentTime;
    private float _deathCamDirection = 1;
    private Vector3 _velocity;
    private Quaternion _deathLookTarget;
    private (Vector3 Position, Quaternion Rotation) _restoreStart;
    private float _restoreTime;

    /// <summary>How fast time becomes itself again.</summary>
    public float TimeScaleRecoverSpeed { get; init; } = 1.1f;

    public float DeathFovSpeed { get; init; } = 1;

    public float DeathFovIntensity { get; init; } = 1;

    public Curve DeathFovCurve { get; init; } = Curve.Smooth((0, 44), (0.25f, 56), (4, 38));

    /// <summary>How far it keeps away, how fast it flees and goes around, and how soon it does what it wants.</summary>
    public float DeathCamMaxDistance { get; init; } = 16;

    public float DeathCamEvade { get; init; } = -4;

    public float DeathCamRotate { get; init; } = 5;

    public float DeathCamFriction { get; init; } = 2.5f;

    /// <summary>Seconds for which it looks at the wreck.</summary>
    public float DeathCamLookDuration { get; init; } = 5;

    public float DeathCamShakeIntensity { get; init; } = 0.22f;

    public float DeathCamShakeDuration { get; init; } = 0.9f;

    /// <summary>With -1 it goes around the other way each time.</summary>
    public float DeathCamTurn { get; init; } = -1;

    /// <summary>Where the camera glides to, if it isn't to drift.</summary>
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
