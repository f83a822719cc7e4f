/*
 * Sorts skill controllers into kinds; one whose template sets nothing counts as Tech, the zero
 * value.
 */
namespace Duskroll.Battle.Sim.Skills;

public enum SkillClassify
{
    Tech = 0,
    Ammo = 1,
    SubWeapon = 2,
}
