/*
 * Carries the ice on one tank from StartFreezing to StopFreezing, which is also reached through
 * IAilment.End. The _running flag is true only between the two, so a repeated start or stop does
 * nothing. After the stop, OnFrame keeps the object until mist, shards and sound have run out,
 * then destroys it.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Effects;
using Duskroll.Core.Audio;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View.Cards;

/// <summary>Ice around the tracks of a frozen tank. It breaks at the end of the effect.</summary>
public sealed class FrozenController(ParticleEffect mist, ParticleEffect shards) : TankEffectController(mist), IAilment
{
    private TankController _target = null!;
    private SceneObject? _ice;
    private AudioSource? _audioSource;
    private bool _running;

    Ailment IAilment.Kind => Ailment.Frozen;

    protected override TankController Tank => _target;

    public void StartFreezing(TankController target)
    {
        if (_running || !target.Exists())
            return;
        (_running, _target) = (true, target);
        // The target is assigned before this call, since Tank returns _target and would still be
        // null.
        Play();
        var hull = target.TankBody.Get<TankModel>()?.Design.Hull;
        _ice = Host.Get<ModelKit>().MakeIce(hull?.Width ?? 3, hull?.Length ?? 5.5f);
        Object.AddChild(_ice);
        PlaySound("freezes");
    }

    public void StopFreezing()
    {
        if (!_running || Destroyed)
            return;
        _running = false;
        Stop();
        _ice?.Destroy();
        shards.Play();
        PlaySound("ice-breaks");
    }

    void IAilment.End() => StopFreezing();

    protected override void Build()
    {
        base.Build();
        Object.AddChild(shards.Object);
    }

    protected override void OnFrame()
    {
        if (!_target.Exists())
            return;
        base.OnFrame();
        if (_ice.Exists())
            _ice.Active = !IsHidden;
        // Before the first StartFreezing, _audioSource is null and the pattern fails, so a waiting
        // effect is not destroyed. After a stop, the source is that of the breaking ice.
        if (!_running && !shards.IsAlive && !Particles.IsAlive && _audioSource is { IsPlaying: false })
            Object.Destroy();
    }

    private void PlaySound(string name)
    {
        var sounds = BattleSounds.Current;
        _audioSource = Object.CreateAudioSource(sounds.Get(name, sounds.World));
        _audioSource.Play();
    }
}
