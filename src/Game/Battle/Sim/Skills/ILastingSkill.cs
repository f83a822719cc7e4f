namespace Duskroll.Battle.Sim.Skills;

/// <summary>A skill that is active while a condition holds.</summary>
public interface ILastingSkill
{
    /// <summary>Raised in each frame on processes with a player, with true while the skill is active.</summary>
    event Action<bool>? Updated;
}
