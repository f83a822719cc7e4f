namespace Duskroll.Battle.Sim.Ammo;

/// <summary>A current runs through a tank.</summary>
public sealed class ElectroMagneticAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<ElectroMagneticDamageController>() ?? target.Object.Add(new ElectroMagneticDamageController());
}

/// <summary>The charges on a tank.</summary>
public sealed class ElectroMagneticDamageController : DamageOverTimeController;
