/*
 * Hangs a new flame below the card's particles for each exhaust of the tank before the base class
 * begins the effect; a tank without a TankBody gets the base effect alone.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Cards;

/// <summary>Engine sound and exhaust flames of the nitro card.</summary>
public sealed class NitroAudio(ParticleEffect particles, Func<ParticleEffect> makeFlame) : CardEffectController(particles)
{
    public override void Begin(TankController tank)
    {
        foreach (var exhaust in tank.TankBody.Get<TankBody>()?.Smokes ?? [])
        {
            var flame = makeFlame();
            flame.Object.SetPose(exhaust.Object.LocalPosition, Maths.Euler(-170, 0, 0));
            Particles.Object.AddChild(flame.Object);
        }
        base.Begin(tank);
    }
}
