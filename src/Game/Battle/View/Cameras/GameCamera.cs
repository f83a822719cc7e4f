using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.View.Cameras;

/// The battle's camera: follows the local player's turret, looks through its scope, and lets the player feel the own
/// shots and the others' hits.
public sealed class GameCamera : Orbitable, IGameCamera
{
    private const float WideView = 60;

    /// The first scope looks from the height at which shells fly.
    private const float ScopeHeight = 1.2f;
    private const float HighScopeHeight = 1.8f;

    /// Just enough for what is far to look far.
    private const float ScopeHaze = 0.08f;

    private readonly ShakeCurves _shake = new();
    private bool _shakeActive;
    private bool _shakeLoop;
    private bool _shotActive;
    private Vector3 _shakeOffset;
    private float _intensity;
    private float _force;
    private float _density;
    private float _timerShot;
    private float _shotZOffset;
    private float _shotPitchOffset;
    private int _scopeLevel;

    /// Whether the player's own shots kick.
    public bool ShotAnimation { get; set; } = true;

    /// How far the kick pushes the picture along the view, in metres: backwards is negative.
    public Curve ZOffset { get; set; } = Curve.Smooth((0, 0), (0.16f, -0.55f), (0.5f, -0.16f), (1, 0));

    /// How far the kick tilts the picture, in degrees: upwards is negative.
    public Curve XRotOffset { get; set; } = Curve.Smooth((0, 0), (0.12f, -1.1f), (0.4f, 0.18f), (0.7f, -0.05f), (1, 0));

    /// How fast the kick runs: it strikes at once and settles slowly.
    public Curve ShotTimePass { get; set; } = Curve.Linear((0, 6), (0.16f, 3), (1, 1.8f));

    public void SetLimits(TankData.CamDistance limits)
    {
        (MinDistance, MaxDistance) = (limits.MinDistance, limits.MaxDistance);
        (YMinLimit, YMaxLimit) = (limits.MinYDistance, limits.MaxYDistance);
        PosOffset = limits.PosOffset;
    }

    /// Switches the orbit and the camera itself on or off.
    public void SetActive(bool active)
    {
        Enabled = active;
        if (Camera is { } camera)
            camera.Enabled = active;
    }

    /// Level 0 is the view from behind; each further one looks closer.
    public void Scope(int level)
    {
        _scopeLevel = level;
        if (Camera is { } camera)
            (camera.FieldOfView, camera.HazeShare) = level < 1 ? (WideView, 1) : (10f / level, ScopeHaze);
    }

    /// The intensity is the time between two jolts, the density how many there are.
    public void Shake(float intensity, float force, float density, bool loop)
    {
        (_intensity, _force, _density, _shakeLoop) = (intensity, force, density, loop);
        _shake.Begin(Host, intensity, force, density, 0.5f);
        _shakeActive = true;
    }

    /// Lets a looping shake end after this round.
    public void StopShake() => _shakeLoop = false;

    public void ShotCamAnim() => (_shotActive, _timerShot) = (true, 0);

    void IGameCamera.SetTarget(SceneObject target) => SetTarget(target);

    void IGameCamera.SetRotation(float x, float y) => SetRotation(x, y);

    void IGameCamera.InstantRotation(float x, float y) => InstantRotation(x, y);

    void IGameCamera.Shake(float intensity, float force, int density, bool loop) => Shake(intensity, force, density, loop);

    protected override void OnAfterFrame()
    {
        base.OnAfterFrame();
        if (!Target.Exists())
            return;
        Camera?.Subject = _scopeLevel > 0 ? null : Target.Position;
        if (_scopeLevel > 0)
            LookThroughScope(Target.Position);
        UpdateShake();
        var (offset, angles) = (_shakeOffset, _shakeOffset);
        if (ShotAnimation)
        {
            UpdateKick();
            offset.Z += _shotZOffset;
            angles.X += _shotPitchOffset;
        }
        ShiftPicture(offset, angles);
    }

    private void LookThroughScope(Vector3 position)
    {
        Object.Position = position with { Y = _scopeLevel == 1 ? ScopeHeight : HighScopeHeight };
        Object.Rotation = Maths.LookRotation(Object.Forward with { Y = 0 });
    }

    private void UpdateShake()
    {
        if (!_shakeActive || _shake.Read(Host, out _shakeOffset))
            return;
        _shakeActive = false;
        _shakeOffset = Vector3.Zero;
        if (_shakeLoop)
            Shake(_intensity, _force, _density, true);
    }

    private void UpdateKick()
    {
        if (!_shotActive)
            return;
        _timerShot += Clock.Delta * ShotTimePass.At(_timerShot);
        _shotActive = _timerShot < 1;
        if (!_shotActive)
            _timerShot = 0;
        _shotZOffset = _shotActive ? ZOffset.At(_timerShot) : 0;
        _shotPitchOffset = _shotActive ? XRotOffset.At(_timerShot) : 0;
    }
}
