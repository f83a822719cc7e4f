namespace Duskroll.Battle.Sim.Ammo;

/// <summary>An electric charge on a tank.</summary>
public sealed class ElectroMagneticAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<ElectroMagneticDamageController>() ?? target.Object.Add(new ElectroMagneticDamageController());
}

/// <summary>Damage over time from the electric charges on a tank.</summary>
public sealed class ElectroMagneticDamageController : DamageOverTimeController;
