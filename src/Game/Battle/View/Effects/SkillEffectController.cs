using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// What is seen of a skill. It rides on the tank's model, which may come later than the skill does, and gives nobody away who
/// is cloaked.
public abstract class SkillEffectController(ParticleEffect particles) : Component
{
    private bool _isOn;

    protected ParticleEffect Particles => particles;

    protected SkillControllerBase Skill { get; private set; } = null!;

    protected TankController Tank => Skill.Tank;

    /// Neither through the own scope nor on a tank that can't be seen itself.
    private bool IsHidden => Tank.IsInvisible || Tank.ScopeActive;

    protected override void Build() => Object.AddChild(particles.Object);

    protected override void OnCreated()
    {
        Skill = GetAbove<SkillControllerBase>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no skill");
        Listen();
    }

    /// Follows the events of the skill.
    protected abstract void Listen();

    protected void Play()
    {
        Mount();
        _isOn = true;
        particles.Active = !IsHidden;
        particles.Play();
    }

    protected void Stop()
    {
        _isOn = false;
        particles.Stop();
    }

    protected override void OnFrame()
    {
        if (Skill.Destroyed)
        {
            Object.Destroy();
            return;
        }
        if (particles.Active != IsHidden)
            return;
        particles.Active = !IsHidden;
        if (_isOn && particles.Active)
            particles.Play();
    }

    protected void Mount()
    {
        if (Object.Parent == Tank.TankBody)
            return;
        // What has this name stays in its place when the tank bursts.
        Object.Name = "VFX";
        Object.SetParent(Tank.TankBody, keepPlace: false);
    }
}
