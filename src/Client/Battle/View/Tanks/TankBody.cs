using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Garage;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Model of a tank in battle with its animations and effects: suspension, recoil, exhaust, skid marks, explosion and respawn.
/// Effects are created before their first use.</summary>
public sealed partial class TankBody : TankClientVisual
{
    /// <summary>Seconds between checks of the distance to the camera and of the tank's team.</summary>
    private const float CameraCheckInterval = 0.1f;

    private const float ChassisAngleLerpFactor = 5;

    /// <summary>Pitch of the hull in degrees when it accelerates from rest to top speed, and its roll in a turn at top speed.</summary>
    private const float SurgeAngle = 13;
    private const float LeanAngle = 4;
    private const float MaxSway = 6;

    /// <summary>Rate per second at which the hull returns to level after a change of speed.</summary>
    private const float SurgeFade = 3;

    private EngineState _currentState;
    private AnimationPlayer? _animation;
    private float _timer;
    private bool _shooting;
    private float _lastChassisAngle;
    private float _trailingSpeed;
    private float _lastYaw;
    private Spring _pitch = new(stiffness: 90, damping: 6);
    private Spring _roll = new(stiffness: 90, damping: 8);
    private TankVisualSuspension[] _visualSuspensions = [];
    private TankVisualWheel[] _visualWheels = [];
    private bool _closeEnough;
    private bool _checkCamDistance;
    private MapInfo? _map;
    private bool _visualEffectsState = true;

    /// <summary>Quality level for which the simple shadow was shown or hidden.</summary>
    private int _shadowLevel;

    /// <summary>The chassis, which tilts with speed.</summary>
    public required SceneObject Body { get; set; }

    /// <summary>The part that moves with the recoil.</summary>
    public required SceneObject Tank { get; set; }

    public required SceneObject FirePivot { get; init; }

    /// <summary>Model of the wreck.</summary>
    public required SceneObject ExplodedVisual { get; init; }

    public required TankVisualCustoms VisualCustoms { get; init; }

    public SceneObject[] ShadowBlobs { get; init; } = [];

    /// <summary>Maximum tilt of the chassis in degrees.</summary>
    public float MaxAngle { get; set; } = 3;

    public override float ShotTime { get; init; } = 0.7f;

    /// <summary>Pitch of the recoil in degrees, over the seconds since the shot.</summary>
    public Curve ShotCurve { get; set; } = Curve.Constant(0);

    /// <summary>Exhaust effects.</summary>
    public ParticleEffect[]? Smokes { get; init; }

    /// <summary>Dust of the tracks, in proportion to their speed.</summary>
    public ParticleEffect[] TrackDust { get; init; } = [];

    public float MaxDistanceToCamera { get; init; } = 50;

    /// <summary>Renderers that are hidden while the player uses the scope.</summary>
    public Renderer[]? Renderers { get; set; }

    /// <summary>Creates the sounds for a tank that uses this model.</summary>
    public Func<TankController, TankAudio>? MakeAudio { get; init; }

    public override bool Shooting => _shooting;

    public override float ShootElapsed => _timer;

    public override VisualMode VisualMode => VisualCustoms.Mode;

    public Material? GetMaterial(TankVisualCustoms.VisualPart part) => VisualCustoms.GetMaterial(part);

    public override void Init(ILogicSync sync)
    {
        base.Init(sync);
        if (sync is not TankController tank)
            return;
        if (MakeAudio != null && tank.Get<TankAudio>() == null)
            tank.Object.Add(MakeAudio(tank));
        // Online the model may be created before the tank's data arrives.
        tank.EventInitialized += ShowUpgrades;
        ShowUpgrades(tank);
    }

    public override void SetActive(bool active)
    {
        _lastChassisAngle = 0;
        if (active)
        {
            ExplodedVisual.Active = false;
            EnableBlobShadow();
            VisualCustoms.ResetMaterial();
            _animation?.Play("Idle");
        }
        else
        {
            DisableBlobShadow();
        }
        SetEngineState(active ? EngineState.Idle : EngineState.Stopped);
        Object.Active = active;
    }

    public override void Render(bool active)
    {
        foreach (var renderer in Renderers ?? [])
        {
            if (renderer.Exists())
                renderer.Enabled = active;
        }
        _isRendered = active;
    }

    /// <summary>Collects the renderers of the intact tank.</summary>
    [Unused]
    public void GatherAllRenderers() => Renderers = [.. GetAllBelow<Renderer>(inactive: true)];

    public override void Pickup(ItemType item) { }

    public override void SetEngineState(EngineState state)
    {
        if (state == _currentState)
            return;
        foreach (var smoke in Smokes ?? [])
        {
            if (smoke.Exists())
                ChangeExhaust(smoke, state);
        }
        _currentState = state;
    }

    [Unused]
    public void SetSmokeState(bool active)
    {
        foreach (var smoke in Smokes ?? [])
            smoke.Active = active;
    }

    public override void ApplyDecal(TankDecalData.Item? decal) => VisualCustoms.ApplyDecal(decal);

    public override void ApplyPattern(TankPatternData.Item? pattern) => VisualCustoms.ApplyPattern(pattern);

    public override void ApplyCloak(bool isEnemy) =>
        VisualCustoms.ApplyCloak(isEnemy, SyncTarget is TankController { IsLocalPlayer: true });

    public override void RemoveCloak() => VisualCustoms.RemoveCloak();

    /// <summary>Shows the simple shadow on quality levels without shadow maps.</summary>
    public void EnableBlobShadow() => SetBlobs(Host.Get<Graphics>().Level <= 1);

    public void DisableBlobShadow() => SetBlobs(false);

    protected override void OnCreated()
    {
        _animation = Get<AnimationPlayer>();
        _animation?.Play("Idle");
        Host.Get<FirstFall>();
        _map = Utils.FindTypeTag<MapInfo>();
        MakeSkidMarks();
        MakeBlast();
        foreach (var ammo in App.NetworkManager.Ammo)
        {
            LoadHitEffect(ammo);
            LoadShootEffect(ammo);
        }
        _visualSuspensions = [.. GetAllBelow<TankVisualSuspension>(inactive: true)];
        _visualWheels = [.. GetAllBelow<TankVisualWheel>(inactive: true)];
        CheckCameraDistance();
        Every(CameraCheckInterval, CameraCheckInterval, LookAround);
        EnableBlobShadow();
        ShowMoveVFX(true);
    }

    protected override void OnDestroyed()
    {
        foreach (var effect in _worldEffects)
            effect.Destroy(MaxEffectTime);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (SyncTarget is not { } sync)
            return;
        _checkCamDistance = sync.IsAlive && _closeEnough;
        if (_visualEffectsState != _checkCamDistance)
            SetRunningGear(_checkCamDistance);
        if (sync.IsAlive)
            TiltChassis(sync);
        if (_shooting)
            Recoil();
        if (_checkCamDistance)
            LeaveSkidMarks();
    }

    private void ShowUpgrades(TankController tank)
    {
        if (tank is { IsLocalPlayer: true, Tank: { } own } && !Destroyed)
            Get<TankModel>()?.ShowUpgrades(own);
    }

    private void ChangeExhaust(ParticleEffect smoke, EngineState state)
    {
        const int Puffs = 12;
        switch (state)
        {
            case EngineState.Accelerating:
                smoke.Bursts.Clear();
                smoke.Bursts.AddRange([new(0, Puffs), new(0.11f, Puffs), new(0.22f, Puffs)]);
                break;
            case EngineState.Idle:
                if (_currentState == EngineState.Stopped)
                    smoke.Play();
                for (var i = 0; i < smoke.Bursts.Count; i++)
                    smoke.Bursts[i] = new ParticleBurst(0, Puffs);
                break;
            case EngineState.Stopped:
                smoke.Stop();
                smoke.Clear();
                break;
        }
    }

    /// <summary>Applies a change of the quality level. A hidden or destroyed tank does so when it returns.</summary>
    private void UpdateBlobShadow()
    {
        var level = Host.Get<Graphics>().Level;
        if (level == _shadowLevel)
            return;
        _shadowLevel = level;
        if (Object.Active && !_isInParts && VisualMode == VisualMode.Base)
            EnableBlobShadow();
    }

    private void SetBlobs(bool active)
    {
        foreach (var blob in ShadowBlobs)
            blob.Active = active;
    }

    private void LookAround()
    {
        CheckCameraDistance();
        UpdateBlobShadow();
        // After the match, nobody knows any more whose tank it was.
        if (SyncTarget is TankController { Destroyed: true })
            return;
        var outline = IsEnemy ? Look.Enemy : default;
        foreach (var renderer in Renderers ?? [])
            renderer.Outline = outline;
        // Other tanks are tinted to stand out from the ground; the player's keeps its original colours.
        VisualCustoms.Tint(_map is null || SyncTarget is TankController { IsLocalPlayer: true } ? Color.White : _map.Paintwork);
    }

    /// <summary>Whether the tank is a living and visible enemy.</summary>
    private bool IsEnemy => SyncTarget is TankController { IsAlive: true, IsInvisible: false, IsLocalPlayer: false } tank
        && App.NetworkManager.LocalController is { } local && local.Team != tank.Team;

    private void CheckCameraDistance() =>
        _closeEnough = Camera.Main is not { } camera || Vector3.Distance(camera.Object.Position, Object.Position) <= MaxDistanceToCamera;

    private void SetRunningGear(bool on)
    {
        _visualEffectsState = on;
        foreach (var suspension in _visualSuspensions)
            suspension.Enabled = on;
        foreach (var wheel in _visualWheels)
            wheel.Enabled = on;
    }

    private void TiltChassis(ILogicSync sync)
    {
        var share = sync.MaxSpeed > 0 ? Math.Clamp(sync.Velocity / sync.MaxSpeed, -1, 1) : 0;
        _lastChassisAngle = Maths.LerpAngle(_lastChassisAngle, -share * MaxAngle, Clock.Delta * ChassisAngleLerpFactor);
        Sway(share, out var pitch, out var roll);
        Body.LocalRotation = Maths.Euler(_lastChassisAngle + pitch, 0, roll);
        foreach (var dust in TrackDust)
            dust.RatePerMetre = Maths.Lerp(0.7f, 3.4f, MathF.Abs(share));
    }

    /// <summary>Simulates the hull on its springs: the bow rises during acceleration and dips during braking, and the hull leans out of
    /// turns.</summary>
    private void Sway(float speed, out float pitch, out float roll)
    {
        _trailingSpeed = Maths.Lerp(_trailingSpeed, speed, Clock.Delta * SurgeFade);
        var yaw = Object.Angles.Y;
        var turn = Clock.Delta > 0 ? Math.Clamp(Maths.DeltaAngle(_lastYaw, yaw) / Clock.Delta / 60, -1, 1) : 0;
        _lastYaw = yaw;
        pitch = _pitch.Follow(Math.Clamp((_trailingSpeed - speed) * SurgeAngle, -MaxSway, MaxSway), Clock.Delta);
        roll = _roll.Follow(turn * speed * LeanAngle, Clock.Delta);
    }

    private void Recoil()
    {
        _timer += Clock.Delta;
        Tank.LocalAngles = Tank.LocalAngles with { X = ShotCurve.At(_timer) };
        if (_timer < ShotTime)
            return;
        _timer = 0;
        _shooting = false;
    }
}
