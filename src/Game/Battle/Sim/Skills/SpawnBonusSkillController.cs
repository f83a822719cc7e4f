namespace Duskroll.Battle.Sim.Skills;

/// <summary>Always in force.</summary>
public sealed class SpawnBonusSkillController : ModifierSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        ApplyModifiers();
    }
}
