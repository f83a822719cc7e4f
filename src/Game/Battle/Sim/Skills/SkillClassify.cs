namespace Duskroll.Battle.Sim.Skills;

/// <summary>Where a skill comes from.</summary>
public enum SkillClassify
{
    Tech = 0,
    Ammo = 1,
    SubWeapon = 2,
}
