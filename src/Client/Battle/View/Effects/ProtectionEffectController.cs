using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Shows and plays a ricochet when a skill deflects a shell.</summary>
public sealed class ProtectionEffectController(ParticleEffect particles) : SkillEffectController(particles)
{
    protected override void Listen() => Skill.Activated += () =>
    {
        Play();
        var sounds = BattleSounds.Current;
        AudioSourceExtensions.PlayClipAtPoint(sounds.Get("ricochet", sounds.World), Tank.Object.Position);
    };
}
