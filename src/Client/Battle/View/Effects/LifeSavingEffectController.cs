using Duskroll.Battle.View.Cards;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Shows a shield while a skill protects a tank that would have been destroyed.</summary>
public sealed class LifeSavingEffectController(ParticleEffect particles, ShieldTankController shield) : SkillEffectController(particles)
{
    protected override void Build()
    {
        base.Build();
        Object.AddChild(shield.Object);
    }

    protected override void Listen() => Skill.Activated += () =>
    {
        var time = MathF.Max(1, Skill.Data.LifeSaving.Time);
        (Particles.Duration, Particles.Loops) = (time, false);
        Play();
        shield.SetUp(Tank);
        shield.OpenScheduled(time);
    };
}
