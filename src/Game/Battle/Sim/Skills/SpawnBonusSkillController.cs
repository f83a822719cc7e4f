/*
 * Applies the skill's modifiers once at set-up and leaves them in place.
 */
namespace Duskroll.Battle.Sim.Skills;

/// <summary>Always active.</summary>
public sealed class SpawnBonusSkillController : ModifierSkillController
{
    protected override void OnReady()
    {
        base.OnReady();
        ApplyModifiers();
    }
}
