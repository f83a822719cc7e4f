using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Effects;

/// <summary>Particles on a tank's model, which may be created later. Hidden while the tank is cloaked.</summary>
public abstract class TankEffectController(ParticleEffect particles) : Component
{
    private bool _isOn;

    protected ParticleEffect Particles => particles;

    protected abstract TankController Tank { get; }

    /// <summary>The object that the particles are attached to.</summary>
    protected virtual SceneObject Seat => Tank.TankBody;

    /// <summary>True on invisible tanks, and for the local player while the scope is used.</summary>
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
        // Objects with this name are not thrown off when the tank explodes.
        Object.Name = "VFX";
        Object.SetParent(Seat, keepPlace: false);
    }

    protected override void OnFrame()
    {
        if (particles.Active != IsHidden)
            return;
        particles.Active = !IsHidden;
        if (_isOn && particles is { Active: true, Loops: true })
            particles.Play();
    }
}
