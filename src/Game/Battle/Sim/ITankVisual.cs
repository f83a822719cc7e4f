using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.Sim;

/// <summary>The model of a tank. The simulation calls it for events; it reads position and speed through
/// <see cref="ILogicSync"/>.</summary>
public interface ITankVisual
{
    SceneObject? Turret { get; }

    SceneObject? Body { get; }

    /// <summary>Attachment point of a carried flag.</summary>
    SceneObject? FlagPosition { get; }

    bool Visible { get; }

    /// <summary>Duration of the recoil in seconds.</summary>
    float ShotTime { get; }

    /// <summary>True during the recoil.</summary>
    bool Shooting { get; }

    /// <summary>Seconds since the recoil began.</summary>
    float ShootElapsed { get; }

    VisualMode VisualMode { get; }

    void Init(ILogicSync sync);

    /// <summary>Moves to the tank's pose without interpolation.</summary>
    void InstantSync();

    void Explode();

    void Respawn();

    void Active(bool active);

    void Destroy();

    void Render(bool active);

    void Shoot(AmmoData ammo, Vector3 position, Vector3 direction);

    /// <summary>Shows the impact of this tank's shot.</summary>
    void Hit(AmmoData ammo, Vector3 position, Vector3 direction);

    void Pickup(ItemType item);

    void SetEngineState(EngineState state);

    void ApplyDecal(TankDecalData.Item? decal);

    void ApplyPattern(TankPatternData.Item? pattern);

    /// <summary>Shows a hit that the tank survived.</summary>
    void ReceiveShot();

    void ApplyCloak(bool isEnemy);

    void RemoveCloak();
}
