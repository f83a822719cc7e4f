using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Base of the visual effects of skills.</summary>
public abstract class SkillEffectController(ParticleEffect particles) : TankEffectController(particles)
{
    private int _times;
    private int _shownTimes;

    protected SkillControllerBase Skill { get; private set; } = null!;

    protected override TankController Tank => Skill.Tank;

    protected override void OnCreated()
    {
        Skill = GetAbove<SkillControllerBase>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no skill");
        Listen();
    }

    /// <summary>Subscribes to the skill's events.</summary>
    protected abstract void Listen();

    /// <summary>Shows the local player how many times the skill's effect is stacked.</summary>
    protected void ShowToPlayer(int times)
    {
        _times = times;
        UpdateHud();
    }

    protected override void OnFrame()
    {
        if (Skill.Destroyed)
        {
            Object.Destroy();
            return;
        }
        base.OnFrame();
        // After a reconnection, the tank becomes the player's own only after the skill's state has arrived.
        UpdateHud();
    }

    private void UpdateHud()
    {
        if (_times == _shownTimes || !Tank.IsLocalPlayer)
            return;
        _shownTimes = _times;
        App.NetworkManager.GameHud.ShowSkill(Skill.Data, _times);
    }
}
