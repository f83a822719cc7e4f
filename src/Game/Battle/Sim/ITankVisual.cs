using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.Sim;

/// What is drawn of a tank. The tank tells it what happens; it reads where the tank is through <see cref="ILogicSync"/>.
public interface ITankVisual
{
    SceneObject? Turret { get; }

    SceneObject? Body { get; }

    /// Where a carried flag is fastened.
    SceneObject? FlagPosition { get; }

    bool Visible { get; }

    /// Seconds that the recoil of a shot lasts.
    float ShotTime { get; }

    /// A recoil is running.
    bool Shooting { get; }

    /// Seconds since the running recoil began.
    float ShootElapsed { get; }

    VisualMode VisualMode { get; }

    void Init(ILogicSync sync);

    /// Takes the tank's pose at once.
    void InstantSync();

    void Explode();

    void Respawn();

    void Active(bool active);

    void Destroy();

    void Render(bool active);

    void Shoot(AmmoData ammo, Vector3 position, Vector3 direction);

    /// Shows where a shot of this tank landed.
    void Hit(AmmoData ammo, Vector3 position, Vector3 direction);

    void Pickup(ItemType item);

    void SetEngineState(EngineState state);

    void ApplyDecal(TankDecalData.Item? decal);

    void ApplyPattern(TankPatternData.Item? pattern);

    /// The tank was hit and lives on.
    void ReceiveShot();

    void ApplyCloak(bool isEnemy);

    void RemoveCloak();
}
