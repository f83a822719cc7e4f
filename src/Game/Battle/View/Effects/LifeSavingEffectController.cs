using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// The tank that should be a wreck glows for as long as nothing can hurt it.
public sealed class LifeSavingEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    protected override void Listen() => Skill.Activated += () =>
    {
        Particles.Duration = MathF.Max(1, Skill.Data.LifeSaving.Time);
        Play();
    };
}
