using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Plays for as long as the skill acts, and lets its driver know.</summary>
public sealed class LastingSkillEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    private bool _isActive;

    protected override void Listen() => ((ILastingSkill)Skill).Updated += Update;

    private void Update(bool isActive)
    {
        if (isActive == _isActive)
            return;
        _isActive = isActive;
        TellDriver(isActive ? 1 : 0);
        if (isActive)
            Play();
        else
            Stop();
    }
}
