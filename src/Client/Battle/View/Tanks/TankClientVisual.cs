using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Base of models that follow a simulated tank.</summary>
public abstract class TankClientVisual : Component, ITankVisual
{
    private SteppedMotion _hull = new();
    private SteppedMotion _gun = new();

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

    public virtual void Init(ILogicSync sync) => SyncTarget = sync;

    public virtual void InstantSync()
    {
        (_hull, _gun) = (new(), new());
        if (ReadPose())
            Follow(Clock.Time, 1);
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
        if (SyncTarget is not { IsAlive: true } sync || !ReadPose())
            return;
        // Smoothing delays the model already. Without it, the model is shown where the tank was one physics step ago.
        var part = sync.LerpFactor;
        Follow(part < 1 ? Clock.Time : Clock.Time - Clock.PhysicsDelta, part);
    }

    private bool ReadPose()
    {
        if (SyncTarget is not { TankTransform: var tank, TurretTransform: var turret } || !tank.Exists() || !turret.Exists())
            return false;
        _hull.Add(Clock.PhysicsTime, tank.Position, tank.Rotation);
        _gun.Add(Clock.PhysicsTime, turret.Position, turret.Rotation);
        return true;
    }

    /// <summary>Smooths the movement; position and turret follow twice as fast as the hull's rotation.</summary>
    private void Follow(double time, float part)
    {
        var (position, hull) = _hull.At(time);
        // Read before the hull turns, which takes the turret along: the gun stays on its target.
        var turret = Turret.Rotation;
        Object.Position = Maths.Lerp(Object.Position, position, part * 2);
        Object.Rotation = Maths.Nlerp(Object.Rotation, hull, part);
        Turret.Rotation = Maths.Nlerp(turret, _gun.At(time).Rotation, part * 2);
    }
}
