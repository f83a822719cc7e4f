using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Cards;

/// <summary>Sparks on the hull when a tank is cloaked, and again when it reappears.</summary>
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
