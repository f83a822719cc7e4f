namespace Duskroll.Battle.Sim.Ammo;

/// <summary>A fire on a tank.</summary>
public sealed class FlameAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<FlameDamageController>() ?? target.Object.Add(new FlameDamageController());
}

/// <summary>Damage over time from the fires on a tank.</summary>
public sealed class FlameDamageController : DamageOverTimeController;
