namespace Duskroll.Battle.Sim.Skills;

/// Always in force.
public sealed class SpawnBonusSkillController : ModifierSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        ApplyModifiers();
    }
}
