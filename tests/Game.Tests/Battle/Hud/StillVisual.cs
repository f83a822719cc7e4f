using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Tests.Battle.Hud;

/// A tank's model of which a test says what it does.
internal sealed class StillVisual : ITankVisual
{
    public TankVisualCustoms.VisualMode VisualMode { get; set; }

    public bool Shooting { get; set; }

    public float ShootElapsed { get; set; }

    public float ShotTime => 1;

    public SceneObject? Turret => null;

    public SceneObject? Body => null;

    public SceneObject? FlagPosition => null;

    public bool Visible => true;

    public void Init(ILogicSync sync) { }

    public void InstantSync() { }

    public void Explode() { }

    public void Respawn() { }

    public void Active(bool active) { }

    public void Destroy() { }

    public void Render(bool active) { }

    public void Shoot(AmmoData ammo, Vector3 position, Vector3 direction) { }

    public void Hit(AmmoData ammo, Vector3 position, Vector3 direction) { }

    public void Pickup(Item.ItemType item) { }

    public void SetEngineState(EngineState state) { }

    public void ApplyDecal(TankDecalData.Item? decal) { }

    public void ApplyPattern(TankPatternData.Item? pattern) { }

    public void ReceiveShot() { }

    public void ApplyCloak(bool isEnemy) { }

    public void RemoveCloak() { }
}
