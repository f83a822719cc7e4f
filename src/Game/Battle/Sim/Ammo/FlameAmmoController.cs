namespace Duskroll.Battle.Sim.Ammo;

/// <summary>A tank burns.</summary>
public sealed class FlameAmmoController : TimedAmmoController
{
    protected override DamageOverTimeController FindDamageController(TankController target) =>
        target.Get<FlameDamageController>() ?? target.Object.Add(new FlameDamageController());
}

/// <summary>The fires on a tank.</summary>
public sealed class FlameDamageController : DamageOverTimeController;
