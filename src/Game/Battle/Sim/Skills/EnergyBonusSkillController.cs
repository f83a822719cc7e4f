namespace Duskroll.Battle.Sim.Skills;

/// <summary>Active while the tank's energy is in the range that the skill defines.</summary>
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
