using Duskroll.Core.Audio;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Sound;

namespace Duskroll.Battle.View;

/// <summary>Audio mixer of a battle. Its snapshots lower other sounds for the player's own shots and while the scope is used.</summary>
public sealed class BattleSounds
{
    private readonly AssetStore _assets = Host.Current.Get<AssetStore>();
    private readonly AudioOutput _output = Host.Current.Get<AudioOutput>();
    private readonly Dictionary<AmmoData, (AudioClipInfo[] Shots, AudioClipInfo[] Hits)> _ofAmmo = [];

    public BattleSounds()
    {
        Engines = Mixer.AddGroup("Engines");
        World = Mixer.AddGroup("World");
        Interface = Mixer.AddGroup("Interface");
        Mixer.AddSnapshot("Snapshot", ("Engines", 0.7f), ("World", 0.8f));
        Mixer.AddSnapshot("SnapshotFire", ("Engines", 0.35f), ("World", 0.8f), ("Interface", 0.8f));
        Mixer.AddSnapshot("SnapshotScoped", ("Engines", 0.3f), ("World", 0.65f));
        Mixer.AddSnapshot("SnapshotScopedFire", ("Engines", 0.15f), ("World", 0.75f), ("Interface", 0.8f));
        Mixer.TransitionTo(Mixer.FindSnapshot("Snapshot")!);
    }

    public static BattleSounds Current => Host.Current.Get<BattleSounds>();

    public AudioMixer Mixer { get; } = new("Battle");

    public AudioMixerGroup Engines { get; }

    /// <summary>Shots, hits and explosions.</summary>
    public AudioMixerGroup World { get; }

    public AudioMixerGroup Interface { get; }

    /// <summary>Loads a sound and decodes it in advance, so that it plays without delay.</summary>
    public AudioClipInfo Get(string name, AudioMixerGroup group, float volume = 1)
    {
        var clip = _assets.Load<AudioClip>($"sounds/{name}");
        _output.Prepare(clip);
        return new AudioClipInfo(clip, volume, group);
    }

    /// <summary>Sounds of an ammunition's shots; empty when it uses the gun's own.</summary>
    public AudioClipInfo[] ShotsOf(AmmoData? ammo) => ammo == null ? [] : Of(ammo).Shots;

    public AudioClipInfo[] HitsOf(AmmoData? ammo) => ammo == null ? [] : Of(ammo).Hits;

    private (AudioClipInfo[] Shots, AudioClipInfo[] Hits) Of(AmmoData ammo)
    {
        if (!_ofAmmo.TryGetValue(ammo, out var sounds))
            _ofAmmo[ammo] = sounds = (Ready(ammo.ShootClips), Ready(ammo.HitClips));
        return sounds;
    }

    private AudioClipInfo[] Ready(IReadOnlyList<AudioClipInfo> clips)
    {
        foreach (var info in clips)
            _output.Prepare(info.Clip);
        return [.. clips.Select(info => new AudioClipInfo(info.Clip, info.Volume, World))];
    }
}
