using Duskroll.Battle.Sim.Ammo;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Each shot of the tank that hits does something more, whatever was fired.</summary>
public sealed class SpecialAmmoSkillController : SkillControllerBase
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventHitInflicted += FireSpecialAmmo;
    }

    /// <summary>What the special ammo does itself must not set off more of it.</summary>
    private void FireSpecialAmmo(TankController target, Hit hit)
    {
        if (hit.Source is ShotDamageSource)
            SpecialAmmoController.Fire(Data.SpecialAmmo.AmmoPrefab, Tank, target, hit.Source.Ammo);
    }
}
