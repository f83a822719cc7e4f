using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Smoke around a blinded tank: one effect around the player, and over other tanks a pooled cloud for each hit.</summary>
public sealed class BlindnessEffectController(
    ParticleEffect smokeEffect, ParticleEffect smokeEffectSmall, Func<BlindnessEffectClass> makeCloud)
    : SkillEffectController(smokeEffect)
{
    private readonly Stack<BlindnessEffectClass> _effectPool = [];

    protected override void Build()
    {
        base.Build();
        Object.AddChild(smokeEffectSmall.Object);
    }

    protected override void Listen()
    {
        var skill = (BlindnessDebuffController)Skill;
        skill.Blinded += PlayEffect;
        skill.Finished += FinishEffect;
        skill.Readied += () => Tank.EventRespawn += LeaveSmokeBehind;
    }

    private void LeaveSmokeBehind()
    {
        FinishEffect();
        Particles.Clear();
        smokeEffectSmall.Clear();
        // While the wreck was hidden, their time stood still.
        foreach (var cloud in Object.GetAllBelow<BlindnessEffectClass>(inactive: true))
            cloud.EndLife();
    }

    private void PlayEffect(float time)
    {
        if (Tank.IsLocalPlayer)
        {
            // A running effect isn't restarted.
            if (!Particles.IsPlaying)
                Play();
            return;
        }
        Mount();
        if (!smokeEffectSmall.IsPlaying)
            smokeEffectSmall.Play();
        if (!_effectPool.TryPop(out var cloud))
            Object.AddChild((cloud = makeCloud()).Object);
        cloud.StartLife(time, _effectPool.Push);
    }

    private void FinishEffect()
    {
        Stop();
        smokeEffectSmall.Stop();
    }
}
