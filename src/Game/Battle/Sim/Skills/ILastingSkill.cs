namespace Duskroll.Battle.Sim.Skills;

/// <summary>A skill that acts for as long as something holds.</summary>
public interface ILastingSkill
{
    /// <summary>Told each frame, where somebody may be watching: whether it acts.</summary>
    event Action<bool>? Updated;
}
