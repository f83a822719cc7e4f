using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.View.Effects;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>Particles and sounds on a tank while a power-up card is active. Remaining particles fade out after its end.</summary>
public class CardEffectController(ParticleEffect particles) : TankEffectController(particles)
{
    /// <summary>Fade-out time of the looping sound, in seconds.</summary>
    private const float FadeTime = 0.4f;

    private readonly List<AudioSource> _sources = [];
    private TankController? _tank;
    private AudioSource? _lasting;
    private bool _isOver;

    /// <summary>Sounds for the start, the duration (looping) and the end of the effect.</summary>
    public string? FirstSound { get; init; }

    public string? LastingSound { get; init; }

    public string? LastSound { get; init; }

    public float Volume { get; init; } = 1;

    /// <summary>Whether the effect is attached to the muzzle instead of the hull.</summary>
    public bool IsAtMuzzle { get; init; }

    protected override TankController Tank => _tank!;

    protected override SceneObject Seat => IsAtMuzzle && Tank.TankBody.Get<TankBody>() is { } body ? body.FirePivot : base.Seat;

    public virtual void Begin(TankController tank)
    {
        if (_tank != null || _isOver)
            return;
        _tank = tank;
        Play();
        Sound(FirstSound);
        _lasting = Sound(LastingSound, loop: true);
    }

    public virtual void Finish()
    {
        if (Destroyed || _isOver)
            return;
        _isOver = true;
        if (_tank == null)
            return;
        Stop();
        Sound(LastSound);
    }

    protected override void OnCreated()
    {
        var card = GetAbove<PowerUpControllerBase>(inactive: true) ?? throw new InvalidOperationException($"{this} belongs to no card");
        card.Shown += tank => StartRoutine(BeginOnModel(tank));
        card.EventDestroyed += Finish;
    }

    protected override void OnFrame()
    {
        if (_tank == null)
            return;
        base.OnFrame();
        if (!_isOver)
            return;
        if (_lasting is { IsPlaying: true } && (_lasting.Volume -= Volume * Clock.Delta / FadeTime) <= 0)
            _lasting.Stop();
        if (!_sources.Exists(static source => source.IsPlaying) && !GetAllBelow<ParticleEffect>().Exists(static effect => effect.IsAlive))
            Object.Destroy();
    }

    /// <summary>When a player joins the match during the effect, the tank's model is created later.</summary>
    private IEnumerator BeginOnModel(TankController tank)
    {
        while (tank is { Destroyed: false, TankVisual.Body: null })
            yield return null;
        if (tank.Exists())
            Begin(tank);
    }

    private AudioSource? Sound(string? name, bool loop = false)
    {
        if (name == null)
            return null;
        var sounds = BattleSounds.Current;
        var source = Object.CreateAudioSource(sounds.Get(name, sounds.World, Volume), loop);
        source.Play();
        _sources.Add(source);
        return source;
    }
}
