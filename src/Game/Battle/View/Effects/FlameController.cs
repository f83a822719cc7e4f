/*
 * Hangs a particle effect on the target's TankBody, so that it moves with the body instead of
 * keeping its former place.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// A burning tank.
public sealed class FlameController(ParticleEffect particles) : AmmoEffectController(particles)
{
    protected override void Place(TankController target) => Object.SetParent(target.TankBody, keepPlace: false);
}
