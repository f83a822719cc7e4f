using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Particles that ride on a tank's model, which may come later than they do. They give nobody away who is cloaked.</summary>
public abstract class TankEffectController(ParticleEffect particles) : Component
{
    private bool _isOn;

    protected ParticleEffect Particles => particles;

    protected abstract TankController Tank { get; }

    /// <summary>What it is fastened to.</summary>
    protected virtual SceneObject Seat => Tank.TankBody;

    /// <summary>Neither through the own scope nor on a tank that can't be seen itself.</summary>
    protected virtual bool IsHidden => Tank.IsInvisible || Tank.ScopeActive;

    protected override void Build() => Object.AddChild(particles.Object);

    protected void Play()
    {
        Mount();
        _isOn = true;
        particles.Active = !IsHidden;
        particles.Play();
    }

    protected void Stop()
    {
        _isOn = false;
        particles.Stop();
    }

    protected void Mount()
    {
        if (Object.Parent == Seat)
            return;
        // What has this name stays in its place when the tank bursts.
        Object.Name = "VFX";
        Object.SetParent(Seat, keepPlace: false);
    }

    protected override void OnFrame()
    {
        if (particles.Active != IsHidden)
            return;
        particles.Active = !IsHidden;
        if (_isOn && particles.Active)
            particles.Play();
    }
}
