namespace Duskroll.Battle.Sim.Skills;

/// Where a skill comes from.
public enum SkillClassify
{
    Tech = 0,
    Ammo = 1,
    SubWeapon = 2,
}
