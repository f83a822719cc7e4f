/*
 * Turns the Updated event of a lasting skill into starting or stopping the particles.
 */
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Plays while a skill is active, and shows the player its icon.</summary>
public sealed class LastingSkillEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    private bool _isActive;

    protected override void Listen() => ((ILastingSkill)Skill).Updated += Update;

    private void Update(bool isActive)
    {
        // Repeated reports stop here, so running particles aren't played again; a first report of
        // false does nothing either.
        if (isActive == _isActive)
            return;
        _isActive = isActive;
        ShowToPlayer(isActive ? 1 : 0);
        if (isActive)
            Play();
        else
            Stop();
    }
}
