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

/// <summary>Shows one shot in slow motion: the shell flies through a world that nearly stands still, and then all goes on with a jolt.
/// A battle shows so the shot that decides it.</summary>
public sealed class NewKillCam : SlowMotion, IKillCam
{
    /// <summary>Game time that a shell flies; one that the camera follows is looked at for longer.</summary>
    private const float FlightTime = 0.1f;
    private const float FollowedFlightTime = 1;

    private const float Near = 0.1f;
    private const int BlurQuality = 2;

    /// <summary>Degrees a second that a following camera goes around the shell.</summary>
    private const float Circling = 24;

    /// <summary>From here on the shell is drawn larger, so that one can follow it with the eyes; to a limit.</summary>
    private const float EasyToSee = 7;
    private const float Largest = 4;

    /// <summary>How fast the shell's spin grows, in degrees.</summary>
    private const float Spin = 100;

    private SceneObject _bulletObject = null!;
    private AudioSource? _bulletAudioSource;
    private Action? _onFinish;
    private Routine? _flight;

    /// <summary>Where a shot for show begins and ends.</summary>
    public SceneObject? MoveFrom { get; init; }

    public SceneObject? MoveTo { get; init; }

    // What follows is told over the flight, from 0 to 1.

    public Curve TimeScaleCurve { get; init; } = Curve.Smooth((0, 0.1f), (0.12f, 0.04f), (0.8f, 0.05f), (1, 0.3f));

    /// <summary>How far the shell is: it hangs before the gun for a moment.</summary>
    public Curve Bullet { get; init; } = Curve.Smooth((0, 0.06f), (0.2f, 0.2f), (0.75f, 0.5f), (1, 1));

    public Curve MotionBlurCurve { get; init; } = Curve.Linear((0, 0), (0.1f, 1), (0.85f, 1), (1, 0));

    /// <summary>How far a following camera has come from its place to the shell.</summary>
    public Curve InterpolateMainCamToBullet { get; init; } = Curve.Smooth((0, 0), (0.25f, 0.9f), (0.8f, 0.9f), (1, 0.75f));

    /// <summary>What it looks wider by.</summary>
    public Curve CamFov { get; init; } = Curve.Smooth((0, 0), (0.4f, 1), (1, 0));

    public float CamFovIntensity { get; init; } = 14;

    public float BlurIntensity { get; init; } = 0.55f;

    /// <summary>How far the jolt at the end throws the camera, in metres, and its seconds.</summary>
    public float ShakeIntensity { get; init; } = 0.3f;

    public float ShakeTime { get; init; } = 0.9f;

    /// <summary>What the shell's sound loses in a second of game time.</summary>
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

    /// <summary>Whoever looks at the camera alone can have it once more; a battle can't be stopped by a key.</summary>
    protected override void OnFrame()
    {
        if (App.NetworkManager.GameRules == null && Host.Get<Devices>().IsPressed(Key.H))
            StartKillCam();
    }

    protected override void OnDisabled()
    {
        // Whom it would tell is leaving, too.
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
                // The frame that began before time slowed down would be half of the flight.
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
                _bulletObject.LocalScale = new(Math.Clamp(Vector3.Distance(place, camera.Object.Position) / EasyToSee, 1, Largest));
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
