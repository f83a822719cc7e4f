namespace Duskroll.Battle.Sim.Ammo;

/// A current runs through a tank.
public sealed class ElectroMagneticAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<ElectroMagneticDamageController>() ?? target.Object.Add(new ElectroMagneticDamageController());
}

/// The charges on a tank.
public sealed class ElectroMagneticDamageController : DamageOverTimeController;
