/*
 * Hangs the flames on the target's body, and as an ailment of the burning kind puts them out
 * through StopBurning.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Flames on a burning tank.</summary>
public sealed class FlameController(ParticleEffect particles) : AmmoEffectController(particles), IAilment
{
    Ailment IAilment.Kind => Ailment.Burning;

    void IAilment.End() => StopBurning();

    protected override void Place(TankController target) => Object.SetParent(target.TankBody, keepPlace: false);
}
