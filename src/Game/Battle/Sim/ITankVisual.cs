using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.Sim;

/// <summary>What is drawn of a tank. The tank tells it what happens; it reads where the tank is through <see cref="ILogicSync"/>.</summary>
public interface ITankVisual
{
    SceneObject? Turret { get; }

    SceneObject? Body { get; }

    /// <summary>Where a carried flag is fastened.</summary>
    SceneObject? FlagPosition { get; }

    bool Visible { get; }

    /// <summary>Seconds that the recoil of a shot lasts.</summary>
    float ShotTime { get; }

    /// <summary>A recoil is running.</summary>
    bool Shooting { get; }

    /// <summary>Seconds since the running recoil began.</summary>
    float ShootElapsed { get; }

    VisualMode VisualMode { get; }

    void Init(ILogicSync sync);

    /// <summary>Takes the tank's pose at once.</summary>
    void InstantSync();

    void Explode();

    void Respawn();

    void Active(bool active);

    void Destroy();

    void Render(bool active);

    void Shoot(AmmoData ammo, Vector3 position, Vector3 direction);

    /// <summary>Shows where a shot of this tank landed.</summary>
    void Hit(AmmoData ammo, Vector3 position, Vector3 direction);

    void Pickup(ItemType item);

    void SetEngineState(EngineState state);

    void ApplyDecal(TankDecalData.Item? decal);

    void ApplyPattern(TankPatternData.Item? pattern);

    /// <summary>The tank was hit and lives on.</summary>
    void ReceiveShot();

    void ApplyCloak(bool isEnemy);

    void RemoveCloak();
}
