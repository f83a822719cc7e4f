namespace Duskroll.Battle.Sim.Skills;

/// <summary>In force while the tank lives and its energy lies in the range of the record.</summary>
public sealed class EnergyBonusSkillController : ModifierSkillController, ILastingSkill
{
    public event Action<bool>? Updated;

    public bool IsActive => Tank.IsAlive && Data.EnergyRange.Contains(Tank.EnergyRatio);

    protected override void OnFrame()
    {
        UpdateModifiers(IsActive);
        if (Tank.Role.Presents)
            Updated?.Invoke(IsActive);
    }
}
