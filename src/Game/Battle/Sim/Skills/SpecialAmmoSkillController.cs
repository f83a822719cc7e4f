using Duskroll.Battle.Sim.Ammo;

namespace Duskroll.Battle.Sim.Skills;

/// Each shot of the tank that hits does something more, whatever was fired.
public sealed class SpecialAmmoSkillController : SkillControllerBase
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventHitInflicted += FireSpecialAmmo;
    }

    /// What the special ammo does itself must not set off more of it.
    private void FireSpecialAmmo(TankController target, Hit hit)
    {
        if (hit.Source is ShotDamageSource)
            SpecialAmmoController.Fire(Data.SpecialAmmo.AmmoPrefab, Tank, target, hit.Source.Ammo);
    }
}
