/*
 * Keeps a mixer's groups in a tree below Master and fades them to the volumes of named snapshots.
 * A transition only gives each group a goal and a duration; the group then works out its volume
 * from the audio clock whenever it is read, so nothing is updated per frame. Groups added later
 * aren't part of a transition that has already begun.
 */
namespace Duskroll.Engine.Sound;

/// <summary>Groups of sounds, whose volumes can be changed together by snapshots.</summary>
public sealed class AudioMixer
{
    private readonly AudioOutput _output;
    private readonly List<AudioMixerGroup> _groups = [];
    private readonly List<AudioMixerSnapshot> _snapshots = [];

    /// <summary><paramref name="output"/>: a group of another mixer that this mixer's sounds go through.</summary>
    public AudioMixer(string name, AudioMixerGroup? output = null)
    {
        (Name, Output) = (name, output);
        _output = Host.Current.Get<AudioOutput>();
        Master = new AudioMixerGroup(this, "Master", null);
        _groups.Add(Master);
    }

    public string Name { get; }

    public AudioMixerGroup? Output { get; }

    public AudioMixerGroup Master { get; }

    internal double Now => _output.Time;

    public AudioMixerGroup AddGroup(string name, AudioMixerGroup? parent = null)
    {
        var group = new AudioMixerGroup(this, name, parent ?? Master);
        _groups.Add(group);
        return group;
    }

    public AudioMixerSnapshot AddSnapshot(string name, params (string Group, float Volume)[] volumes)
    {
        // A group listed twice makes ToDictionary throw.
        var snapshot = new AudioMixerSnapshot(name, volumes.ToDictionary(v => v.Group, v => v.Volume));
        _snapshots.Add(snapshot);
        return snapshot;
    }

    public AudioMixerSnapshot? FindSnapshot(string name) => _snapshots.Find(s => s.Name == name);

    public void TransitionTo(AudioMixerSnapshot snapshot, double seconds = 0) => TransitionTo([snapshot], [1], seconds);

    /// <summary>Fades all groups to the weighted average of several snapshots.</summary>
    public void TransitionTo(ReadOnlySpan<AudioMixerSnapshot> snapshots, ReadOnlySpan<float> weights, double seconds = 0)
    {
        var sum = 0f;
        foreach (var weight in weights)
            sum += weight;
        // Without a positive total there is no average, and the volumes stay as they are.
        if (sum <= 0)
            return;
        foreach (var group in _groups)
        {
            // A group that a snapshot doesn't list counts as 1, Master included. With weights 3
            // and 1, a volume of 0.2 in the first snapshot and none in the second give 0.2 × 3/4 +
            // 1 × 1/4 = 0.4.
            var volume = 0f;
            for (var i = 0; i < snapshots.Length; i++)
                volume += snapshots[i].Volumes.GetValueOrDefault(group.Name, 1) * weights[i] / sum;
            group.MoveTo(volume, seconds);
        }
    }
}
