using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Cameras;

/// <summary>The camera of a battle: follows the player's turret, looks through the scope, and adds recoil and shaking.</summary>
public sealed class GameCamera : Orbitable, IGameCamera
{
    private const float WideView = 60;

    /// <summary>Height of the camera in the first scope level, where shells fly, and in the higher levels, in metres.</summary>
    private const float ScopeHeight = 1.2f;
    private const float HighScopeHeight = 1.8f;

    /// <summary>Share of the haze that remains in the scope, as a hint of distance.</summary>
    private const float ScopeHaze = 0.08f;

    /// <summary>Visible height in metres around the killer, which determines the field of view.</summary>
    private const float FacedHeight = 13;
    private const float NarrowView = 12;

    /// <summary>Minimum distance in metres to the killer, who would fill the picture.</summary>
    private const float MinFacedDistance = 9;

    /// <summary>Share of the way to a better view of the killer that the camera covers per second, and the share of that speed that it
    /// adopts per second: it doesn't start with a jerk (critically damped).</summary>
    private const float OutlookRate = 2;
    private const float OutlookSpeedRate = 4 * OutlookRate;

    /// <summary>Position behind the gun from which its shot is shown, in metres.</summary>
    private const float AboveGun = 2;
    private const float BehindGun = 6;

    /// <summary>Seconds until the camera turns from the destroyed tank to its killer.</summary>
    private static readonly Curve _turning = Curve.Smooth((0.6f, 0), (1.25f, 1));

    /// <summary>Degrees that are added to the field of view by speed.</summary>
    private static readonly Curve _rush = Curve.Smooth((7, 0), (15, 4), (28, 15));
    private const float RushRate = 3;
    private const float TiltRate = 20;

    /// <summary>Degrees that are added to the field of view by the metres that walls take from the distance.</summary>
    private static readonly Curve _closeness = Curve.Smooth((1.5f, 0), (7, 14));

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
    private SceneObject? _faced;
    private float _facedFor;
    private Vector3 _facedAt;
    private bool _isFacedCloaked;
    private Vector3 _facedFrom;
    private Vector3 _outlook;
    private Vector3 _outlookSpeed;
    private float _viewBefore = WideView;

    /// <summary>The pose from which the camera turns to the next tank; null when it turns from the player's own.</summary>
    private (Vector3 Position, Quaternion Rotation)? _poseBefore;

    private float _speed;
    private float _tilt;

    public float Speed { get; set; }

    /// <summary>Degrees by which the camera looks lower, when panels cover the lower part of the screen.</summary>
    public float Tilt { get; set; }

    /// <summary>Whether the player's own shots cause recoil.</summary>
    public bool ShotAnimation { get; set; } = true;

    /// <summary>Recoil along the view direction in metres; negative is backwards.</summary>
    public Curve ZOffset { get; set; } = Curve.Smooth((0, 0), (0.16f, -0.95f), (0.5f, -0.25f), (1, 0));

    /// <summary>Recoil as pitch in degrees; negative is upwards.</summary>
    public Curve XRotOffset { get; set; } = Curve.Smooth((0, 0), (0.12f, -1.9f), (0.4f, 0.35f), (0.7f, -0.1f), (1, 0));

    /// <summary>Speed of the recoil animation: fast at first, then slow.</summary>
    public Curve ShotTimePass { get; set; } = Curve.Linear((0, 6), (0.16f, 3), (1, 1.8f));

    public void SetLimits(TankData.CamDistance limits)
    {
        (MinDistance, MaxDistance) = (limits.MinDistance, limits.MaxDistance);
        (YMinLimit, YMaxLimit) = (limits.MinYDistance, limits.MaxYDistance);
        PosOffset = limits.PosOffset;
    }

    /// <summary>Enables or disables both the orbit and the camera.</summary>
    public void SetActive(bool active)
    {
        Enabled = active;
        if (Camera is { } camera)
            camera.Enabled = active;
    }

    /// <summary>Sets the scope level; 0 is the normal view, and higher levels magnify more.</summary>
    public void Scope(int level)
    {
        _scopeLevel = level;
        if (Camera is { } camera)
            (camera.FieldOfView, camera.HazeShare) = level < 1 ? (WideView, 1) : (10f / level, ScopeHaze);
    }

    /// <summary>Turns from the destroyed target to its killer, until <see cref="LookAhead"/> or the next target.</summary>
    public void Face(SceneObject killer)
    {
        if (!Target.Exists())
            return;
        _facedFrom = _outlook = FindOutlook(Target.Position, killer.Position);
        _outlookSpeed = default;
        _poseBefore = _faced.Exists() ? (Object.Position, Object.Rotation) : null;
        (_faced, _facedAt, _facedFor, _viewBefore) = (killer, killer.Position, 0, MathF.Min(Camera?.FieldOfView ?? WideView, WideView));
        // Hides loot and smoke, which would fill the picture.
        Camera?.Layers = ~Layers.Mask(Layers.Loot, Layers.Smoke);
    }

    /// <summary>Places the camera behind a gun, closer if a wall is in the way.</summary>
    public void StandBehind(SceneObject gun)
    {
        DisableOrbit();
        Scope(0);
        var way = (gun.Up * AboveGun) - (gun.Forward * BehindGun);
        var room = Host.Get<PhysicsWorld>().MoveSphere(gun.Position, 0.4f, Vector3.Normalize(way), way.Length(), IgnoreMask);
        Object.Position = gun.Position + (Vector3.Normalize(way) * room);
        Object.LookAt(gun.Position);
    }

    public void LookAhead()
    {
        if (_faced == null)
            return;
        _faced = null;
        Camera?.Layers = Layers.All;
        Scope(_scopeLevel);
    }

    public override void SwitchTarget(SceneObject? target)
    {
        LookAhead();
        base.SwitchTarget(target);
    }

    public override void SetTarget(SceneObject? target, Vector3 offset)
    {
        LookAhead();
        base.SetTarget(target, offset);
    }

    /// <summary>Shakes the camera. <paramref name="intensity"/> is the time between two jolts in seconds, <paramref name="density"/> their
    /// number.</summary>
    public void Shake(float intensity, float force, float density, bool loop)
    {
        (_intensity, _force, _density, _shakeLoop) = (intensity, force, density, loop);
        _shake.Begin(Host, intensity, force, density, 0.5f);
        _shakeActive = true;
    }

    /// <summary>Ends a looping shake after its current round.</summary>
    [Unused]
    public void StopShake() => _shakeLoop = false;

    public void ShotCamAnim() => (_shotActive, _timerShot) = (true, 0);

    void IGameCamera.SetTarget(SceneObject target) => SetTarget(target);

    void IGameCamera.SetRotation(float x, float y) => SetRotation(x, y);

    void IGameCamera.InstantRotation(float x, float y) => InstantRotation(x, y);

    void IGameCamera.Shake(float intensity, float force, int density, bool loop) => Shake(intensity, force, density, loop);

    protected override void OnAfterFrame()
    {
        UpdateFaced();
        base.OnAfterFrame();
        if (!Target.Exists())
            return;
        Camera?.Subject = _scopeLevel > 0 ? null : _faced == null ? Target.Position : _facedAt;
        if (_scopeLevel > 0)
            LookThroughScope(Target.Position);
        else if (_faced != null)
            LookAt(_facedAt);
        else
            Widen();
        UpdateShake();
        var (offset, angles) = (_shakeOffset, _shakeOffset);
        _tilt = Maths.MoveTowards(_tilt, Tilt, Clock.Delta * TiltRate);
        angles.X += _tilt;
        if (ShotAnimation)
        {
            UpdateKick();
            offset.Z += _shotZOffset;
            angles.X += _shotPitchOffset;
        }
        ShiftPicture(offset, angles);
    }

    /// <summary>Follows the killer, and turns to him anew when he appears somewhere else: after a cloak or his respawn.</summary>
    private void UpdateFaced()
    {
        var wasCloaked = _isFacedCloaked;
        _isFacedCloaked = _faced.Exists() && _faced.Get<ITankVisual>() is { VisualMode: VisualMode.Cloak };
        // Following a cloaked killer would betray him.
        if (_isFacedCloaked)
            return;
        if (!_faced.Exists())
            LookAhead();
        else if (wasCloaked || Vector3.Distance(_facedAt, _faced.Position) > Leap)
            Face(_faced);
        else
            _facedAt = _faced.Position;
    }

    private void LookAt(Vector3 killer)
    {
        _facedFor += Clock.Delta;
        // He may have driven behind a house.
        if (MeasureSight(_outlook, killer) is var sight and < 1 && FindOutlook(Target!.Position, killer) is var other
            && MeasureSight(other, killer) > sight + 0.1f)
            _outlook = other;
        _outlook = BackAway(_outlook, killer);
        _outlookSpeed = Maths.Lerp(_outlookSpeed, (_outlook - _facedFrom) * OutlookRate, Clock.Delta * OutlookSpeedRate);
        _facedFrom = BackAway(_facedFrom + (_outlookSpeed * Clock.Delta), killer);
        var (part, way) = (_turning.At(_facedFor), killer - _facedFrom);
        var view = 2 * MathF.Atan2(FacedHeight / 2, way.Length()) * Maths.ToDegrees;
        var (position, rotation) = _poseBefore ?? (Object.Position, Object.Rotation);
        Object.SetPose(Maths.Lerp(position, _facedFrom, part), Maths.Slerp(rotation, Maths.LookRotation(way), part));
        if (Camera is not { } camera)
            return;
        camera.FieldOfView = Maths.Lerp(_viewBefore, Math.Clamp(view, NarrowView, WideView), part);
        // Less haze, since the magnification brings the killer close.
        camera.HazeShare = MathF.Max(ScopeHaze, MathF.Pow(camera.FieldOfView / WideView, 2));
    }

    /// <summary>Finds a place around the wreck that sees the killer past walls, and past the smoke and the wreck's loot: low if it can,
    /// otherwise from above.</summary>
    private Vector3 FindOutlook(Vector3 wreck, Vector3 killer)
    {
        var (best, most) = (wreck, -1f);
        var way = Vector3.Normalize(killer - wreck);
        var side = Vector3.Cross(Vector3.UnitY, way);
        foreach (var (aside, up) in (ReadOnlySpan<(float, float)>)[(3.5f, 1.6f), (-3.5f, 1.6f), (3.5f, 8), (-3.5f, 8), (0, 12)])
        {
            var step = way + (side * aside) + new Vector3(0, up, 0);
            var room = FindRoom(wreck, Vector3.Normalize(step), step.Length());
            var place = wreck + (Vector3.Normalize(step) * room);
            var value = MeasureSight(place, killer) + (0.2f * room / step.Length()) - (0.01f * up);
            if (value > most)
                (best, most) = (place, value);
        }
        return best;
    }

    /// <summary>Share of the way to the killer that is free of walls.</summary>
    private float MeasureSight(Vector3 from, Vector3 killer)
    {
        var way = killer + new Vector3(0, 1.5f, 0) - from;
        var length = way.Length();
        return Host.Get<PhysicsWorld>().MoveSphere(from, 0.5f, way / length, length, IgnoreMask, Slimmest) / length;
    }

    /// <summary>Keeps the distance to a killer who drives towards the camera.</summary>
    private Vector3 BackAway(Vector3 from, Vector3 killer)
    {
        var way = (from - killer) with { Y = 0 };
        var distance = way.Length();
        return distance is > 0 and < MinFacedDistance
            ? from + (way / distance * FindRoom(from, way / distance, MinFacedDistance - distance))
            : from;
    }

    /// <summary>Free way of the camera in metres. It stops short of walls, because a sphere cast ignores what it touches at the
    /// start.</summary>
    private float FindRoom(Vector3 from, Vector3 direction, float length)
    {
        const float gap = 0.05f;
        return MathF.Max(0, Host.Get<PhysicsWorld>().MoveSphere(from, 0.5f, direction, length + gap, IgnoreMask) - gap);
    }

    /// <summary>Widens the field of view with speed, and when a wall pushes the camera towards the tank.</summary>
    private void Widen()
    {
        _speed = Maths.Lerp(_speed, Speed, Clock.Delta * RushRate);
        Camera?.FieldOfView = WideView + MathF.Max(_rush.At(_speed), _closeness.At(DrawnIn));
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
