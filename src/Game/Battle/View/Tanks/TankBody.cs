/*
 * Shows the state of a simulated tank on its model. OnCreated makes the effects, collects wheels
 * and suspensions and starts a timer that measures the distance to the camera. OnFrame combines
 * that distance with the state of SyncTarget to switch the running gear, tilt the chassis, play
 * the recoil and lay skid marks. SetActive, Render and SetEngineState are the ways in for changes
 * from outside; _currentState holds the state the exhausts were last set to.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Garage;

namespace Duskroll.Battle.View.Tanks;

/// The model of a tank in battle: it tilts, recoils, smokes, leaves marks, bursts and comes back. What it shows for a shot
/// or a hit was made before the first one.
public sealed partial class TankBody : TankClientVisual
{
    /// Seconds between two looks at how far away the camera is.
    private const float CameraCheckInterval = 0.1f;

    private const float ChassisAngleLerpFactor = 5;

    private EngineState _currentState;
    private AnimationPlayer? _animation;
    private float _timer;
    private bool _shooting;
    private float _lastChassisAngle;
    private TankVisualSuspension[] _visualSuspensions = [];
    private TankVisualWheel[] _visualWheels = [];
    private bool _closeEnough;
    private bool _checkCamDistance;
    /// <summary>
    /// Starts as true, so a tank that is far away in its first frame has its running gear switched
    /// off then.
    /// </summary>
    private bool _visualEffectsState = true;

    /// The chassis, which tilts with the speed.
    public required SceneObject Body { get; set; }

    /// Rocks back when the gun fires.
    public required SceneObject Tank { get; set; }

    public required SceneObject FirePivot { get; init; }

    /// The wreck.
    public required SceneObject ExplodedVisual { get; init; }

    public required TankVisualCustoms VisualCustoms { get; init; }

    public SceneObject[] ShadowBlobs { get; init; } = [];

    /// Degrees of the chassis' tilt at top speed.
    public float MaxAngle { get; set; } = 3;

    public override float ShotTime { get; init; } = 0.7f;

    /// The recoil's pitch in degrees over the seconds since the shot.
    public Curve ShotCurve { get; set; } = Curve.Constant(0);

    /// The exhausts.
    public ParticleEffect[]? Smokes { get; init; }

    public float MaxDistanceToCamera { get; init; } = 50;

    /// All that the scope's view leaves out.
    public Renderer[]? Renderers { get; set; }

    /// The sounds of the tank that the model is given to.
    public Func<TankController, TankAudio>? MakeAudio { get; init; }

    public override bool Shooting => _shooting;

    public override float ShootElapsed => _timer;

    public override VisualMode VisualMode => VisualCustoms.Mode;

    public Material? GetMaterial(TankVisualCustoms.VisualPart part) => VisualCustoms.GetMaterial(part);

    public override void Init(ILogicSync sync)
    {
        base.Init(sync);
        // The sounds go on the tank's object and not on the model. The check for null keeps a
        // second Init from adding another TankAudio, which would listen to the same events and
        // play each sound twice.
        if (MakeAudio != null && sync is TankController tank && tank.Get<TankAudio>() == null)
            tank.Object.Add(MakeAudio(tank));
    }

    public override void SetActive(bool active)
    {
        // The tilt is eased from this value, so a tank that comes back starts from level and not
        // from the angle it had at its end.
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

    /// <summary>
    /// Switches only the renderers and leaves the object active, so OnFrame goes on and the tilt
    /// and recoil are right when the tank is seen again. A renderer that has been destroyed since
    /// the list was made is passed over.
    /// </summary>
    public override void Render(bool active)
    {
        foreach (var renderer in Renderers ?? [])
        {
            if (renderer.Exists())
                renderer.Enabled = active;
        }
        _isRendered = active;
    }

    /// Finds everything that can be seen of the living tank.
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
        // Set only after the loop, because ChangeExhaust reads _currentState as the state being
        // left.
        _currentState = state;
    }

    public void SetSmokeState(bool active)
    {
        foreach (var smoke in Smokes ?? [])
            smoke.Active = active;
    }

    public override void ApplyDecal(TankDecalData.Item? decal) => VisualCustoms.ApplyDecal(decal);

    public override void ApplyPattern(TankPatternData.Item? pattern) => VisualCustoms.ApplyPattern(pattern);

    public override void ApplyCloak(bool isEnemy) => VisualCustoms.ApplyCloak(isEnemy);

    public override void RemoveCloak() => VisualCustoms.RemoveCloak();

    /// Pictures without real shadows have blobs in their place.
    public void EnableBlobShadow() => SetBlobs(Host.Get<Graphics>().Level <= 1);

    public void DisableBlobShadow() => SetBlobs(false);

    protected override void OnCreated()
    {
        _animation = Get<AnimationPlayer>();
        _animation?.Play("Idle");
        Host.Get<FirstFall>();
        MakeSkidMarks();
        MakeBlast();
        foreach (var ammo in App.NetworkManager.Ammo)
        {
            LoadHitEffect(ammo);
            LoadShootEffect(ammo);
        }
        // Hidden parts are included, since the lists are filled just once and a part shown later
        // would be missing.
        _visualSuspensions = [.. GetAllBelow<TankVisualSuspension>(inactive: true)];
        _visualWheels = [.. GetAllBelow<TankVisualWheel>(inactive: true)];
        // The timer first runs after 0.1 seconds. Without this call _closeEnough would be false
        // until then, and a near tank would lose its running gear for its first frames.
        CheckCameraDistance();
        Every(CameraCheckInterval, CameraCheckInterval, CheckCameraDistance);
        EnableBlobShadow();
        ShowMoveVFX(true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (SyncTarget is not { } sync)
            return;
        _checkCamDistance = sync.IsAlive && _closeEnough;
        // The parts are gone through only when the answer changes, not in each frame.
        if (_visualEffectsState != _checkCamDistance)
            SetRunningGear(_checkCamDistance);
        if (sync.IsAlive)
            TiltChassis(sync);
        // Doesn't ask whether the tank is alive, so a recoil begun before its end still runs out
        // and clears _shooting.
        if (_shooting)
            Recoil();
        if (_checkCamDistance)
            LeaveSkidMarks();
    }

    private void ChangeExhaust(ParticleEffect smoke, EngineState state)
    {
        const int Puffs = 12;
        switch (state)
        {
            case EngineState.Accelerating:
                // The list is cleared first, so the exhaust has three bursts, 0.11 seconds apart,
                // however often the tank has accelerated before.
                smoke.Bursts.Clear();
                smoke.Bursts.AddRange([new(0, Puffs), new(0.11f, Puffs), new(0.22f, Puffs)]);
                break;
            case EngineState.Idle:
                // Only a stopped exhaust has to be started again; coming from Accelerating it is
                // left running.
                if (_currentState == EngineState.Stopped)
                    smoke.Play();
                for (var i = 0; i < smoke.Bursts.Count; i++)
                    smoke.Bursts[i] = new ParticleBurst(0, Puffs);
                break;
            case EngineState.Stopped:
                smoke.Stop();
                // Stop ends the emission, and Clear also takes away the puffs already in the air.
                smoke.Clear();
                break;
        }
    }

    private void SetBlobs(bool active)
    {
        foreach (var blob in ShadowBlobs)
            blob.Active = active;
    }

    /// <summary>
    /// Without a main camera the tank counts as near, so nothing is switched off. A distance of
    /// exactly MaxDistanceToCamera is still near.
    /// </summary>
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
        // A top speed of 0 gives no tilt instead of a division by zero. The clamp holds the share
        // within -1 and 1 when the tank is pushed beyond its top speed, and driving backwards
        // tilts it the other way.
        var share = sync.MaxSpeed > 0 ? Math.Clamp(sync.Velocity / sync.MaxSpeed, -1, 1) : 0;
        // At half the top speed and a MaxAngle of 3 the goal is -1.5 degrees. A frame of 0.02
        // seconds covers a tenth of the way there, so from level the first step is -0.15.
        _lastChassisAngle = Maths.LerpAngle(_lastChassisAngle, -share * MaxAngle, Clock.Delta * ChassisAngleLerpFactor);
        Body.LocalRotation = Maths.Euler(_lastChassisAngle, 0, 0);
    }

    private void Recoil()
    {
        _timer += Clock.Delta;
        // Only the pitch is replaced; the other two angles stay. The last sample is taken at or
        // just after ShotTime and isn't undone, so a curve that doesn't end at 0 leaves the tank
        // pitched.
        Tank.LocalAngles = Tank.LocalAngles with { X = ShotCurve.At(_timer) };
        if (_timer < ShotTime)
            return;
        // Back to 0 so that the next shot reads the curve from its start.
        _timer = 0;
        _shooting = false;
    }
}
