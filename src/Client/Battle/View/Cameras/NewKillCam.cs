using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Audio;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cameras;

/// <summary>Kill camera: shows a shot in slow motion. A battle uses it for the deciding shot.</summary>
public sealed class NewKillCam : SlowMotion, IKillCam
{
    /// <summary>Game time of the shell's flight in seconds; longer when the camera follows it.</summary>
    private const float FlightTime = 0.1f;
    private const float FollowedFlightTime = 1;

    private const float Near = 0.1f;
    private const int BlurQuality = 2;

    /// <summary>Degrees per second that a following camera circles around the shell.</summary>
    private const float Circling = 24;

    /// <summary>Distance in metres from which the shell is enlarged to stay visible, and its maximum scale.</summary>
    private const float EasyToSee = 7;
    private const float MaxBulletScale = 4;

    /// <summary>Rotation of the shell in degrees per second.</summary>
    private const float Spin = 100;

    private SceneObject _bulletObject = null!;
    private AudioSource? _bulletAudioSource;
    private Action? _onFinish;
    private Routine? _flight;

    /// <summary>Start and end of a demonstration shot.</summary>
    public SceneObject? MoveFrom { get; init; }

    public SceneObject? MoveTo { get; init; }

    // The following curves run over the progress of the flight, from 0 to 1.

    public Curve TimeScaleCurve { get; init; } = Curve.Smooth((0, 0.1f), (0.12f, 0.04f), (0.8f, 0.05f), (1, 0.3f));

    /// <summary>Position of the shell between start and end; it hangs in front of the gun for a moment.</summary>
    public Curve Bullet { get; init; } = Curve.Smooth((0, 0.06f), (0.2f, 0.2f), (0.75f, 0.5f), (1, 1));

    public Curve MotionBlurCurve { get; init; } = Curve.Linear((0, 0), (0.1f, 1), (0.85f, 1), (1, 0));

    /// <summary>Position of a following camera between its starting point (0) and the shell (1).</summary>
    public Curve InterpolateMainCamToBullet { get; init; } = Curve.Smooth((0, 0), (0.25f, 0.9f), (0.8f, 0.9f), (1, 0.75f));

    /// <summary>Additional field of view, as a share of <see cref="CamFovIntensity"/>.</summary>
    public Curve CamFov { get; init; } = Curve.Smooth((0, 0), (0.4f, 1), (1, 0));

    public float CamFovIntensity { get; init; } = 14;

    public float BlurIntensity { get; init; } = 0.55f;

    /// <summary>Distance in metres and duration in seconds of the final camera shake.</summary>
    public float ShakeIntensity { get; init; } = 0.3f;

    public float ShakeTime { get; init; } = 0.9f;

    /// <summary>Volume that the shell's sound loses per second of game time.</summary>
    public float SoundVolumeDecay { get; init; } = 1;

    public void StartKillCam(Vector3 from, Vector3 to, bool showKill, Action? onFinish = null)
    {
        _flight?.Stop();
        Finish();
        _onFinish = onFinish;
        if (Camera.Main is { } camera)
            _flight = StartRoutine(Fly(camera, from, to, showKill));
        else
            Finish();
    }

    public void StartKillCam()
    {
        if (MoveFrom.Exists() && MoveTo.Exists())
            StartKillCam(MoveFrom.Position, MoveTo.Position, false);
    }

    protected override void Build()
    {
        _bulletObject = BattleEffects.MakeFlyingShell();
        _bulletObject.Active = false;
        Object.AddChild(_bulletObject);
    }

    protected override void OnCreated()
    {
        var sounds = BattleSounds.Current;
        _bulletAudioSource = Object.CreateAudioSource(sounds.Get("shell-flies", sounds.World), loop: true);
        _bulletAudioSource.SpatialBlend = 0;
    }

    /// <summary>A key repeats the shot when the camera is tested without a match.</summary>
    protected override void OnFrame()
    {
        if (App.NetworkManager.GameRules == null && Host.Get<Devices>().IsPressed(Key.H))
            StartKillCam();
    }

    protected override void OnDisabled()
    {
        // The callback's owner is being destroyed as well.
        _onFinish = null;
        base.OnDisabled();
    }

    private IEnumerator Fly(Camera camera, Vector3 from, Vector3 to, bool showKill)
    {
        var (time, way, near) = (showKill ? FollowedFlightTime : FlightTime, to - from, camera.Near);
        var (view, pivot, turn) = (camera.FieldOfView, camera.Object.Position, camera.Object.Rotation);
        var (last, shell, spin) = (from, Maths.LookRotation(way), 0f);
        var blur = Host.Get<Graphics>().Level >= BlurQuality ? camera.Object.Add(new MotionBlur()) : null;
        camera.ResetView();
        camera.Near = Near;
        _bulletObject.SetPose(from, shell);
        _bulletObject.Active = true;
        _bulletAudioSource?.Volume = 1;
        _bulletAudioSource?.Play();
        TimeScale = TimeScaleCurve.At(0);
        try
        {
            for (var progress = 0f; progress < 1;)
            {
                // The current frame's delta is from before the slow motion, and would skip half of the flight.
                yield return null;
                progress += Clock.Delta / time;
                var place = from + (way * Maths.Clamp01(Bullet.At(progress)));
                if (showKill)
                {
                    var step = Maths.Euler(0, Circling * Clock.UnscaledDelta, 0);
                    (pivot, turn) = (place + step.Rotate(pivot - last), step * turn);
                    var beside = place + Vector3.Normalize(pivot - place);
                    camera.Object.SetPose(Maths.Lerp(pivot, beside, InterpolateMainCamToBullet.At(progress)), turn);
                    camera.FieldOfView = view + (CamFovIntensity * CamFov.At(progress));
                }
                last = place;
                camera.Subject = place;
                blur?.Strength = MotionBlurCurve.At(progress) * BlurIntensity;
                TimeScale = TimeScaleCurve.At(progress);
                spin += Clock.Delta * Spin;
                _bulletObject.SetPose(place, shell * Maths.Euler(0, 0, spin));
                _bulletObject.LocalScale = new(Math.Clamp(Vector3.Distance(place, camera.Object.Position) / EasyToSee, 1, MaxBulletScale));
                _bulletAudioSource?.Volume -= SoundVolumeDecay * Clock.Delta;
            }
        }
        finally
        {
            blur?.Destroy();
            camera.Near = near;
        }
        Finish();
        yield return Shake(camera);
    }

    private void Finish()
    {
        TimeScale = 1;
        _bulletObject.Active = false;
        _bulletAudioSource?.Stop();
        var told = _onFinish;
        _onFinish = null;
        told?.Invoke();
    }

    private IEnumerator Shake(Camera camera)
    {
        var centre = camera.Object.Position;
        for (var elapsed = 0f; elapsed < ShakeTime && camera.Exists(); elapsed += Clock.Delta)
        {
            camera.Object.Position = centre + Host.Random.InsideSphere(Maths.Lerp(ShakeIntensity, 0, elapsed / ShakeTime));
            yield return null;
        }
        if (camera.Exists())
            camera.Object.Position = centre;
    }
}
