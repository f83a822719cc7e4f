/*
 * Starts and stops the particles as a lasting skill reports itself active or not, and passes the
 * change to the HUD if the tank is the local player's.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// Plays for as long as the skill acts, and lets its driver know.
public sealed class LastingSkillEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    private bool _isActive;

    /// <summary>
    /// The cast demands a skill that implements ILastingSkill; another kind throws here.
    /// </summary>
    protected override void Listen() => ((ILastingSkill)Skill).Updated += Update;

    private void Update(bool isActive)
    {
        // Repeated reports are dropped, so the effect isn't restarted; a first report of false
        // does nothing either.
        if (isActive == _isActive)
            return;
        _isActive = isActive;
        if (Tank.IsLocalPlayer)
            App.NetworkManager.GameHud.ShowSkill(Skill.Data, isActive);
        if (isActive)
            Play();
        else
            Stop();
    }
}
