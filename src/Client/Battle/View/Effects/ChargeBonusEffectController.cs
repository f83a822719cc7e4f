/*
 * Passes each charge update of the skill to the HUD and plays the particles on a full charge and
 * again on the discharge, the full charge also sounding at the tank.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Shows the player how far a shot is charged, and plays a sound when it is full.</summary>
public sealed class ChargeBonusEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    protected override void Listen()
    {
        var skill = (ChargeBonusSkillController)Skill;
        skill.ChargeUpdated += UpdateCharge;
        skill.Charged += () =>
        {
            Play();
            var sounds = BattleSounds.Current;
            AudioSourceExtensions.PlayClipAtPoint(sounds.Get("charged", sounds.Interface), Tank.Object.Position);
        };
        skill.Discharged += Play;
    }

    private void UpdateCharge(float charge, bool canFire)
    {
        App.NetworkManager.GameHud.UpdateCharge(charge, canFire);
        // A charge of 0.5 gives 0, and 1 gives 1 unless the tank is dead; the base class forwards
        // only changes to the HUD.
        ShowToPlayer(charge >= 1 && Tank.IsAlive ? 1 : 0);
    }
}
