using Duskroll.Battle.Sim.Ammo;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Adds a special ammo's effect to each hit by the tank, whatever the ammo.</summary>
public sealed class SpecialAmmoSkillController : SkillControllerBase
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventHitInflicted += FireSpecialAmmo;
    }

    /// <summary>Only for shots: the effect's own damage must not trigger another one.</summary>
    private void FireSpecialAmmo(TankController target, Hit hit)
    {
        if (hit.Source is ShotDamageSource)
            SpecialAmmoController.Fire(Data.SpecialAmmo.AmmoPrefab, Tank, target, hit.Source.Ammo);
    }
}
