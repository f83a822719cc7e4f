/*
 * Gives a tank a visual that draws nothing, so that battle code can drive it through the same
 * interface as a visible one. The scene objects are null, the flags false and the times zero, and
 * each method returns at once without using its arguments. It holds no state, so one shared
 * instance can serve any number of tanks.
 */
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.Sim;

/// <summary>Null object for tanks that nobody sees, or whose model isn't loaded yet.</summary>
public class ServerTankVisual : ITankVisual
{
    public static readonly ServerTankVisual Instance = new();

    /// <summary>
    /// Null because there is no model to supply it, so a caller that attaches something here must
    /// check first.
    /// </summary>
    public SceneObject? Turret => null;

    public SceneObject? Body => null;

    public SceneObject? FlagPosition => null;

    public bool Visible => false;

    public float ShotTime => 0;

    public bool Shooting => false;

    public float ShootElapsed => 0;

    public VisualMode VisualMode => VisualMode.Base;

    public void Init(ILogicSync sync) { }

    public void InstantSync() { }

    public void Explode() { }

    public void Respawn() { }

    public void Active(bool active) { }

    public void Destroy() { }

    public void Render(bool active) { }

    public void Shoot(AmmoData ammo, Vector3 position, Vector3 direction) { }

    public void Hit(AmmoData ammo, Vector3 position, Vector3 direction) { }

    public void Pickup(ItemType item) { }

    public void SetEngineState(EngineState state) { }

    public void ApplyDecal(TankDecalData.Item? decal) { }

    public void ApplyPattern(TankPatternData.Item? pattern) { }

    public void ReceiveShot() { }

    public void ApplyCloak(bool isEnemy) { }

    public void RemoveCloak() { }
}
