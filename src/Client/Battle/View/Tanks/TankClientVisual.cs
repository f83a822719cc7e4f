using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Base of models that follow a simulated tank.</summary>
public abstract class TankClientVisual : Component, ITankVisual
{
    /// <summary>Change of movement in metres a physics step that is no sudden one.</summary>
    private const float Slight = 0.02f;

    private SceneObject? _targetTank;
    private SceneObject? _targetTurret;
    private Stance _former;
    private Stance _latest;
    private float _lastWay;

    /// <summary>Share of the last physics step's movement that is continued: the movement before it may have been smaller.</summary>
    private float _steadiness;
    private double _latestStep = double.NegativeInfinity;

    public required SceneObject Turret { get; init; }

    /// <summary>Position for a carried flag.</summary>
    public SceneObject? FlagPosition { get; init; }

    SceneObject ITankVisual.Turret => Turret;

    SceneObject ITankVisual.Body => Object;

    public bool Visible => !Destroyed && Object.ActiveInScene;

    public abstract float ShotTime { get; init; }

    public abstract bool Shooting { get; }

    public abstract float ShootElapsed { get; }

    public abstract VisualMode VisualMode { get; }

    protected ILogicSync? SyncTarget { get; private set; }

    public virtual void Init(ILogicSync sync)
    {
        SyncTarget = sync;
        _targetTank = sync.TankTransform;
        _targetTurret = sync.TurretTransform;
    }

    public virtual void InstantSync()
    {
        if (FindStance() is not { } stance)
            return;
        _former = _latest = stance;
        LerpSync(stance, 1);
    }

    void ITankVisual.Destroy()
    {
        if (!Destroyed)
            Object.Destroy();
    }

    void ITankVisual.Active(bool active) => SetActive(active);

    public abstract void Explode();

    public abstract void Respawn();

    public abstract void ReceiveShot();

    /// <summary>Resets and shows the model, or hides it.</summary>
    public abstract void SetActive(bool active);

    public abstract void Render(bool active);

    public abstract void Shoot(AmmoData ammo, Vector3 position, Vector3 direction);

    public abstract void Hit(AmmoData ammo, Vector3 position, Vector3 direction);

    public abstract void Pickup(ItemType item);

    public abstract void SetEngineState(EngineState state);

    public abstract void ApplyDecal(TankDecalData.Item? decal);

    public abstract void ApplyPattern(TankPatternData.Item? pattern);

    public abstract void ApplyCloak(bool isEnemy);

    public abstract void RemoveCloak();

    protected override void OnFrame()
    {
        if (SyncTarget is not { IsAlive: true } sync || FindStance() is not { } stance)
            return;
        RememberSteps(stance);
        var part = sync.LerpFactor;
        // Smoothing delays the model already, so it follows the pose that the tank has reached since its last step.
        var share = part < 1 ? 1 + (_steadiness * Clock.PhysicsShare) : Clock.PhysicsShare;
        LerpSync(Stance.Lerp(_former, _latest, share), part);
    }

    private Stance? FindStance() => _targetTank.Exists() && _targetTurret.Exists()
        ? new(_targetTank.Position, _targetTank.Rotation, _targetTurret.Rotation)
        : null;

    /// <summary>Keeps the poses before and after the last physics step. There are more frames than steps, so a model that took the latest
    /// pose would move in jerks. A slow frame has several steps.</summary>
    private void RememberSteps(in Stance stance)
    {
        var steps = (float)((Clock.PhysicsTime - _latestStep) / Clock.PhysicsDelta);
        if (steps < 0.5f)
            return;
        (_former, _latest, _latestStep) = (Stance.Lerp(_latest, stance, 1 - (1 / steps)), stance, Clock.PhysicsTime);
        if (Vector3.Distance(_former.Position, stance.Position) > TankController.Leap)
            _former = stance;
        // A sudden movement is a collision, or a correction of the position by the server.
        var way = Vector3.Distance(_former.Position, stance.Position);
        (_steadiness, _lastWay) = (MathF.Min((_lastWay + Slight) / (way + Slight), 1), way);
    }

    /// <summary>Smooths the movement; position and turret follow twice as fast as the hull's rotation.</summary>
    private void LerpSync(in Stance stance, float part)
    {
        // Read before the hull turns, which takes the turret along: the gun stays on its target.
        var turret = Turret.Rotation;
        Object.Position = Maths.Lerp(Object.Position, stance.Position, part * 2);
        Object.Rotation = Maths.Nlerp(Object.Rotation, stance.Hull, part);
        Turret.Rotation = Maths.Nlerp(turret, stance.Turret, part * 2);
    }

    private readonly record struct Stance(Vector3 Position, Quaternion Hull, Quaternion Turret)
    {
        /// <summary>A share above 1 continues the movement.</summary>
        public static Stance Lerp(in Stance a, in Stance b, float share) => new(
            Vector3.Lerp(a.Position, b.Position, share), Quaternion.Lerp(a.Hull, b.Hull, share),
            Quaternion.Lerp(a.Turret, b.Turret, share));
    }
}
