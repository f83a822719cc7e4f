/*
 * Shapes the sparks after the hull's mesh, if there is one, and centres them on the tank's effect
 * parent.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Sparks on the hull of a tank.</summary>
public sealed class ElectroEffectController(ParticleEffect particles) : AmmoEffectController(particles)
{
    protected override void Place(TankController target)
    {
        var customs = target.TankBody.Get<TankVisualCustoms>();
        if (customs?.BodyRenderMesh is { } hull)
            Particles.Shape = ParticleShape.From(hull);
        // Without customs or an effect parent, the tank's body carries the sparks.
        Object.SetParent(customs?.EffectParent ?? target.TankBody, keepPlace: false);
        Object.LocalPosition = Vector3.Zero;
    }
}
