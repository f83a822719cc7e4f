using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Effects;

/// <summary>Particles and sound of special ammunition's lasting effect. Remaining particles fade out after its end.</summary>
public abstract class AmmoEffectController(ParticleEffect particles) : Component
{
    /// <summary>Fade-out time of the sound in seconds.</summary>
    private const float FadeTime = 0.6f;

    private ParticleEffect[] _all = [];
    private AudioSource? _source;
    private bool _running;
    private bool _burning;

    /// <summary>Looping sound of the effect, or null.</summary>
    public string? Sound { get; init; }

    public float Volume { get; init; } = 1;

    protected ParticleEffect Particles => particles;

    protected override void Build() => Object.AddChild(particles.Object);

    protected override void OnCreated()
    {
        var ammo = GetAbove<SpecialAmmoController>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no ammo");
        ammo.Started += StartBurning;
        ammo.Ended += StopBurning;
        _all = [.. GetAllBelow<ParticleEffect>(inactive: true)];
    }

    /// <summary>Attaches the effect to the target or places it in the world.</summary>
    protected abstract void Place(TankController target);

    protected override void OnFrame()
    {
        if (!_running || _burning)
            return;
        _source?.Volume -= Volume * Clock.Delta / FadeTime;
        if (!Array.Exists(_all, static effect => effect.IsAlive))
            Object.Destroy();
    }

    private void StartBurning(TankController target, float duration)
    {
        if (_running)
            return;
        _running = _burning = true;
        Place(target);
        particles.Play();
        if (Sound == null)
            return;
        var sounds = BattleSounds.Current;
        _source = Object.CreateAudioSource(sounds.Get(Sound, sounds.World, Volume), loop: true);
        _source.Play();
    }

    protected void StopBurning()
    {
        _burning = false;
        particles.Stop();
    }
}
