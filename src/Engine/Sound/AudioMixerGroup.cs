namespace Duskroll.Engine.Sound;

/// <summary>A mixer channel: scales the volume of the sounds that are assigned to it.</summary>
public sealed class AudioMixerGroup
{
    private float _from = 1;
    private float _goal = 1;
    private double _start;
    private double _duration;

    internal AudioMixerGroup(AudioMixer mixer, string name, AudioMixerGroup? parent) => (Mixer, Name, Parent) = (mixer, name, parent);

    public AudioMixer Mixer { get; }

    public string Name { get; }

    public AudioMixerGroup? Parent { get; }

    /// <summary>The group's own volume, 0 to 1. Snapshots change it.</summary>
    public float Volume
    {
        get => _duration <= 0 ? _goal : Maths.Lerp(_from, _goal, (float)((Mixer.Now - _start) / _duration));
        set => (_goal, _duration) = (Maths.Clamp01(value), 0);
    }

    /// <summary>The volume multiplied by that of all parent groups.</summary>
    public float Gain => Volume * (Parent?.Gain ?? Mixer.Output?.Gain ?? 1);

    public override string ToString() => $"{Mixer.Name}/{Name}";

    internal void MoveTo(float volume, double seconds) =>
        (_from, _goal, _start, _duration) = (Volume, Maths.Clamp01(volume), Mixer.Now, seconds);
}
