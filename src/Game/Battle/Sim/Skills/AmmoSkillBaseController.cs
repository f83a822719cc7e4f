/*
 * Keeps the skills of ammo by the ammo's ID. When the tank inflicts a hit with a shot, the shot's
 * ammo is looked up here and its special effect fired at the target.
 */
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Skills of all special ammo that the tank has equipped.</summary>
public sealed class AmmoSkillBaseController : SkillControllerBase
{
    private readonly Dictionary<UniqueId, SkillData> _allAmmoSkillData = [];

    public void AddSkill(AmmoData ammo)
    {
        // Ammo without a skill is skipped, and TryAdd keeps the first entry if the same ammo is
        // added twice.
        if (ammo.AmmoSkill is { } skill)
            _allAmmoSkillData.TryAdd(ammo.UniqueId, skill);
    }

    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventHitInflicted += FireSpecialAmmo;
    }

    private void FireSpecialAmmo(TankController target, Hit hit)
    {
        if (hit.Source is ShotDamageSource { Ammo: { } ammo } && _allAmmoSkillData.TryGetValue(ammo.UniqueId, out var skill))
            SpecialAmmoController.Fire(skill.SpecialAmmo.AmmoPrefab, Tank, target, ammo);
    }
}
