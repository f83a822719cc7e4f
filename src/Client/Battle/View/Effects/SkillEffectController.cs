using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>What is seen of a skill.</summary>
public abstract class SkillEffectController(ParticleEffect particles) : TankEffectController(particles)
{
    private int _times;

    protected SkillControllerBase Skill { get; private set; } = null!;

    protected override TankController Tank => Skill.Tank;

    protected override void OnCreated()
    {
        Skill = GetAbove<SkillControllerBase>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no skill");
        Listen();
    }

    /// <summary>Follows the events of the skill.</summary>
    protected abstract void Listen();

    /// <summary>Lets the tank's driver know how many times over the skill acts.</summary>
    protected void TellDriver(int times)
    {
        if (times == _times || !Tank.IsLocalPlayer)
            return;
        _times = times;
        App.NetworkManager.GameHud.ShowSkill(Skill.Data, times);
    }

    protected override void OnFrame()
    {
        if (Skill.Destroyed)
            Object.Destroy();
        else
            base.OnFrame();
    }
}
