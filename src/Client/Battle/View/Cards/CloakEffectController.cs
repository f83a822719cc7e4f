using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Cards;

/// <summary>Sparks run over a hull at the moment in which it disappears, and again when it comes back.</summary>
public sealed class CloakEffectController(ParticleEffect particles) : CardEffectController(particles)
{
    protected override bool IsHidden => Tank.ScopeActive;

    public override void Finish()
    {
        base.Finish();
        if (!Destroyed && Object.Parent.Exists())
            Particles.Play();
    }
}
