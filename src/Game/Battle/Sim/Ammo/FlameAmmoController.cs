namespace Duskroll.Battle.Sim.Ammo;

/// A tank burns.
public sealed class FlameAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<FlameDamageController>() ?? target.Object.Add(new FlameDamageController());
}

/// The fires on a tank.
public sealed class FlameDamageController : DamageOverTimeController;
