using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Effect for a streak of hits: embers that live longer, and so rise higher, with each hit.</summary>
public sealed class HitBonusEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    /// <summary>Seconds of lifetime that each hit adds to the particles.</summary>
    private const float Growth = 1;

    private int _hits;

    protected override void Listen()
    {
        Skill.Activated += OnActivated;
        Skill.Deactivated += OnDeactivated;
        SetSize(0);
    }

    private void OnActivated()
    {
        Particles.PlaybackSpeed = 1;
        SetSize(Particles.Lifetime.Max + Growth);
        Play();
        ShowToPlayer(++_hits);
    }

    private void OnDeactivated()
    {
        Particles.PlaybackSpeed = 5;
        Stop();
        SetSize(0);
        ShowToPlayer(_hits = 0);
    }

    private void SetSize(float size) => Particles.Lifetime = size;
}
