using Duskroll.Battle.Sim;
using Duskroll.Core.Audio;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Tanks;

/// What is heard of one tank: engine and tracks that follow its speed, its gun, its hits and its end.
public sealed class TankAudio(TankController tankController) : Component
{
    /// Engines are heard less far than guns.
    private const float EngineRange = 110;

    /// A shot may be told twice, as it is fired and as it is decided; no gun fires that fast.
    private const double ShortestPause = 0.3;

    private AudioSource? _movingSource;
    private AudioSource? _tracksSource;
    private bool _accelerating;
    private float _currentVelocity;
    private float _lastVelocity;
    private double _lastShot = double.NegativeInfinity;

    /// The engine.
    public required AudioClipInfo MovingClip { get; set; }

    public required AudioClipInfo TracksClip { get; set; }

    public required AudioClipInfo FireClip { get; set; }

    /// Steel that is struck.
    public required AudioClipInfo HitClip { get; set; }

    public required AudioClipInfo ExplodeClip { get; set; }

    /// From the speed to the volume of the tracks, while it rises and otherwise.
    public Curve AccelerationVolumeCurve { get; init; } = Curve.Smooth((0, 0), (1, 0.25f), (5, 0.7f), (14, 1));

    public Curve DesacelerationVolumeCurve { get; init; } = Curve.Smooth((0, 0), (1, 0.2f), (5, 0.6f), (14, 0.9f));

    /// From the speed to the pitch of the engine.
    public Curve AccelerationPitchCurve { get; init; } = Curve.Smooth((0, 0.72f), (0.6f, 1.02f), (4, 1.24f), (14, 1.62f));

    public Curve DesacelerationPitchCurve { get; init; } = Curve.Smooth((0, 0.7f), (1.5f, 0.84f), (5, 1.12f), (14, 1.52f));

    public void OnFire() => Play(FireClip, Object.Position);

    /// Plays what the ammo sounds like, or the gun itself.
    public void OnFireWithAmmo(AmmoData? ammo)
    {
        if (Clock.Time - _lastShot < ShortestPause)
            return;
        _lastShot = Clock.Time;
        Play(Choose(BattleSounds.Current.ShotsOf(ammo), FireClip), Object.Position);
    }

    public void OnHit(Vector3 point, Vector3 normal) => Play(HitClip, point);

    public void OnHitWithAmmo(AmmoData? ammo, Vector3 point, Vector3 normal) =>
        Play(Choose(BattleSounds.Current.HitsOf(ammo), HitClip), point);

    public void OnExplode() => Play(ExplodeClip, Object.Position);

    protected override void OnCreated()
    {
        _movingSource = MakeLoop(MovingClip);
        _tracksSource = MakeLoop(TracksClip);
        tankController.Fired += OnFireWithAmmo;
        tankController.ShotLanded += OnHitWithAmmo;
        tankController.ShotTaken += OnStruck;
        tankController.Exploded += OnExplode;
    }

    protected override void OnEnabled()
    {
        _currentVelocity = _lastVelocity = 0;
        _movingSource?.Play();
        _tracksSource?.Play();
    }

    protected override void OnDisabled()
    {
        _movingSource?.Pause();
        _tracksSource?.Pause();
    }

    protected override void OnDestroyed()
    {
        tankController.Fired -= OnFireWithAmmo;
        tankController.ShotLanded -= OnHitWithAmmo;
        tankController.ShotTaken -= OnStruck;
        tankController.Exploded -= OnExplode;
    }

    protected override void OnPhysicsStep()
    {
        _currentVelocity = MathF.Abs(tankController.Velocity);
        _accelerating = _currentVelocity > _lastVelocity;
        _lastVelocity = _currentVelocity;
    }

    protected override void OnFrame()
    {
        if (_movingSource == null || _tracksSource == null)
            return;
        _movingSource.Pitch = (_accelerating ? AccelerationPitchCurve : DesacelerationPitchCurve).At(_currentVelocity);
        _tracksSource.Volume = (_accelerating ? AccelerationVolumeCurve : DesacelerationVolumeCurve).At(_currentVelocity);
        _movingSource.Mute = _tracksSource.Mute = tankController.IsDead;
    }

    /// The steel rings beside what the shell itself sounds like.
    private void OnStruck(AmmoData ammo, Vector3 point, Vector3 normal) => OnHit(point, normal);

    /// No two shots sound quite alike.
    private static void Play(AudioClipInfo clip, Vector3 place) =>
        AudioSourceExtensions.PlayClipAtPoint(clip, place).Pitch = Host.Current.Random.Range(0.97f, 1.07f);

    private AudioSource MakeLoop(AudioClipInfo clip)
    {
        var source = Object.CreateAudioSource(clip, loop: true);
        source.MaxDistance = EngineRange;
        return source;
    }

    private static AudioClipInfo Choose(AudioClipInfo[] clips, AudioClipInfo otherwise) =>
        clips.Length > 0 ? clips[Host.Current.Random.Range(0, clips.Length)] : otherwise;
}
