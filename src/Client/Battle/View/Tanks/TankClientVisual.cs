using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.View.Tanks;

/// <summary>A model that follows a tank of the battle.</summary>
public abstract class TankClientVisual : Component, ITankVisual
{
    private SceneObject? _targetTank;
    private SceneObject? _targetTurret;

    public required SceneObject Turret { get; init; }

    /// <summary>Where a carried flag stands.</summary>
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
        if (SyncTarget != null)
            LerpSync(1);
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

    /// <summary>Brings the model back as new, or takes it out of sight.</summary>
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
        if (SyncTarget is { IsAlive: true } sync)
            LerpSync(sync.LerpFactor);
    }

    /// <summary>Place and turret go twice as far as the hull turns.</summary>
    private void LerpSync(float part)
    {
        if (!_targetTank.Exists() || !_targetTurret.Exists())
            return;
        Object.Position = Maths.Lerp(Object.Position, _targetTank.Position, part * 2);
        Object.Rotation = Maths.Nlerp(Object.Rotation, _targetTank.Rotation, part);
        Turret.Rotation = Maths.Nlerp(Turret.Rotation, _targetTurret.Rotation, part * 2);
    }
}
