namespace Duskroll.Battle.Sim.Skills;

/// A skill that acts for as long as something holds.
public interface ILastingSkill
{
    /// Told each frame, where somebody may be watching: whether it acts.
    event Action<bool>? Updated;
}
