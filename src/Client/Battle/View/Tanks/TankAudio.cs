using Duskroll.Battle.Sim;
using Duskroll.Core.Audio;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Sounds of a tank: engine, tracks, turret, collisions, shots, hits and its explosion.</summary>
public sealed partial class TankAudio(TankController tankController) : Component
{
    /// <summary>Maximum distance in metres at which the engine is audible.</summary>
    private const float EngineRange = 110;

    /// <summary>Loss of speed in metres per second within one physics step that counts as a collision.</summary>
    private const float Jolt = 2.5f;

    /// <summary>Minimum seconds between two collision sounds.</summary>
    private const double JoltPause = 0.7;

    /// <summary>Degrees per second at which the turret's motor has full volume.</summary>
    private const float FullTurn = 60;

    /// <summary>Degrees per second at which a turn puts full load on the engine.</summary>
    private const float HardTurn = 50;

    private AudioSource? _movingSource;
    private AudioSource? _tracksSource;
    private AudioSource? _turretSource;
    private Quaternion _lastTurret;
    private float _lastYaw;
    private float _load;
    private float _way;
    private bool _accelerating;
    private float _speed;
    private double _lastJolt = double.NegativeInfinity;

    /// <summary>Loop of the engine.</summary>
    public required AudioClipInfo MovingClip { get; set; }

    public required AudioClipInfo TracksClip { get; set; }

    public required AudioClipInfo TurretClip { get; init; }

    public required AudioClipInfo CollisionClip { get; init; }

    /// <summary>Volume of the tracks by speed in metres per second; below it the same while not accelerating.</summary>
    public Curve AccelerationVolumeCurve { get; init; } = Curve.Smooth((0, 0), (1, 0.12f), (5, 0.35f), (14, 0.5f));

    public Curve DesacelerationVolumeCurve { get; init; } = Curve.Smooth((0, 0), (1, 0.1f), (5, 0.3f), (14, 0.45f));

    /// <summary>Pitch of the engine by speed; below it the same while not accelerating.</summary>
    public Curve AccelerationPitchCurve { get; init; } = Curve.Smooth((0, 0.72f), (0.6f, 0.92f), (4, 1.08f), (14, 1.36f));

    public Curve DesacelerationPitchCurve { get; init; } = Curve.Smooth((0, 0.7f), (1.5f, 0.8f), (5, 1), (14, 1.28f));

    protected override void OnCreated()
    {
        _movingSource = MakeLoop(MovingClip);
        _tracksSource = MakeLoop(TracksClip);
        tankController.Fired += OnFireWithAmmo;
        tankController.ShotLanded += OnShotLanded;
        tankController.Exploded += OnExplode;
        tankController.EventSelectedAmmo += Prepare;
    }

    protected override void OnEnabled()
    {
        _speed = 0;
        _movingSource?.Play();
        _tracksSource?.Play();
    }

    protected override void OnDestroyed()
    {
        tankController.Fired -= OnFireWithAmmo;
        tankController.ShotLanded -= OnShotLanded;
        tankController.Exploded -= OnExplode;
        tankController.EventSelectedAmmo -= Prepare;
    }

    protected override void OnPhysicsStep()
    {
        var speed = MathF.Abs(tankController.Velocity);
        _accelerating = speed > _speed;
        PlayCollision(_speed - speed);
        _speed = speed;
        UpdateLoad();
        if (tankController.IsLocalPlayer)
            UpdateTurretSound();
    }

    protected override void OnFrame()
    {
        if (_movingSource == null || _tracksSource == null)
            return;
        // Small variations, as if from uneven ground.
        var ground = (0.025f * MathF.Sin(_way * 0.7f)) + (0.015f * MathF.Sin(_way * 1.9f));
        _movingSource.Pitch = (_accelerating ? AccelerationPitchCurve : DesacelerationPitchCurve)
            .At(_speed) * (1 + ground + (0.06f * _load));
        _movingSource.Volume = MovingClip.Volume * (0.7f + (0.3f * _load));
        _tracksSource.Volume = (_accelerating ? AccelerationVolumeCurve : DesacelerationVolumeCurve).At(_speed);
        _movingSource.Mute = _tracksSource.Mute = tankController.IsDead;
    }

    /// <summary>Calculates the engine load from acceleration and turning.</summary>
    private void UpdateLoad()
    {
        var yaw = Object.Angles.Y;
        var turn = MathF.Abs(Maths.DeltaAngle(_lastYaw, yaw)) / Clock.PhysicsDelta;
        _lastYaw = yaw;
        _way += _speed * Clock.PhysicsDelta;
        _load = Maths.MoveTowards(_load, MathF.Max(_accelerating ? 1 : 0, Maths.InverseLerp(0, HardTurn, turn)), Clock.PhysicsDelta * 2);
    }

    private void PlayCollision(float lost)
    {
        if (lost < Jolt || tankController.IsDead || Clock.Time - _lastJolt < JoltPause)
            return;
        _lastJolt = Clock.Time;
        Play(CollisionClip, Object.Position, volume: Maths.InverseLerp(0, 4 * Jolt, lost));
    }

    /// <summary>Only audible for the tank's own player.</summary>
    private void UpdateTurretSound()
    {
        var turret = tankController.TurretTransform.LocalRotation;
        var speed = tankController.IsAlive ? Maths.Angle(turret, _lastTurret) / Clock.PhysicsDelta : 0;
        _lastTurret = turret;
        if (_turretSource == null)
        {
            _turretSource = MakeLoop(TurretClip);
            _turretSource.Volume = 0;
            _turretSource.Play();
        }
        var loudness = TurretClip.Volume * Maths.InverseLerp(2, FullTurn, speed);
        _turretSource.Volume = Maths.MoveTowards(_turretSource.Volume, loudness, Clock.PhysicsDelta * 3);
        _turretSource.Pitch = 0.8f + (0.4f * Maths.InverseLerp(0, FullTurn * 2, speed));
    }

    private AudioSource MakeLoop(AudioClipInfo clip)
    {
        var source = Object.CreateAudioSource(clip, loop: true);
        source.MaxDistance = EngineRange;
        return source;
    }
}
