using System.Threading;
using System.Threading.Tasks;
using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Sound;

/// <summary>A sound. Its length is known at once; its samples are computed on another thread when it is first played.</summary>
public sealed class AudioClip
{
    public const int DefaultRate = 48000;

    private readonly Func<short[]> _make;
    private readonly Lock _gate = new();
    private volatile short[]? _samples;
    private bool _preparing;
    private int _plays;

    /// <summary>Creates a clip from interleaved samples.</summary>
    public AudioClip(string name, short[] samples, int channels = 1, int rate = DefaultRate)
        : this(name, samples.Length / channels, channels, rate, () => samples) => _samples = samples;

    /// <summary>Creates a clip whose samples are computed on demand. <paramref name="make"/> returns frames × channels samples and must be
    /// thread-safe. <paramref name="takes"/> are the variants of the sound; pass them to the first.</summary>
    public AudioClip(string name, int frames, int channels, int rate, Func<short[]> make, IReadOnlyList<AudioClip>? takes = null) =>
        (Name, Frames, Channels, Rate, _make, Takes) = (name, frames, channels, rate, make, takes ?? [this]);

    /// <summary>How the asset store loads clips: "sounds/click" from a <see cref="SoundDesign"/>, "music/garage" from a
    /// <see cref="Score"/>. The placeholder for a missing one is clearly audible.</summary>
    public static AssetKind<AudioClip> Kind { get; } = new()
    {
        Endings = [".json"],
        Load = static (name, file) => name.StartsWith("music/", StringComparison.Ordinal)
            ? Performer.MakeClip(Json.Read<Score>(Json.Parse(file))!)
            : Synthesizer.MakeClip(Json.Read<SoundDesign>(Json.Parse(file))!),
        StandIn = static () => Synthesizer.MakeClip(new SoundDesign
        {
            Name = "Missing sound",
            Peak = 0.3f,
            Layers =
            {
                new SoundDesign.Layer
                {
                    Wave = SoundDesign.Wave.Square, Pitch = 880, Hold = 0.05f, Decay = 0.05f, Repeat = 3, Every = 0.15f,
                },
            },
        }),
        LoadsApart = true,
    };

    public string Name { get; }

    /// <summary>All variants of the sound, this one first; they are played in turn.</summary>
    public IReadOnlyList<AudioClip> Takes { get; }

    public int Frames { get; }

    public int Channels { get; }

    /// <summary>Sample rate in Hz.</summary>
    public int Rate { get; }

    /// <summary>Duration in seconds.</summary>
    public double Length => (double)Frames / Rate;

    /// <summary>Whether the clip loops seamlessly.</summary>
    public bool Loops { get; init; }

    /// <summary>True once the samples have been computed.</summary>
    public bool IsReady => _samples != null;

    /// <summary>The samples. Computes them on this thread if necessary.</summary>
    public short[] Samples
    {
        get
        {
            if (_samples is { } made)
                return made;
            lock (_gate)
                return _samples ??= Make();
        }
    }

    /// <summary>Starts computing the samples on another thread.</summary>
    public void Prepare()
    {
        if (IsReady || Interlocked.Exchange(ref _preparing, true))
            return;
        Task.Run(() => Samples);
    }

    public override string ToString() => Name;

    /// <summary>The variant to play now. Prepares the next one in the background.</summary>
    internal AudioClip NextTake()
    {
        var take = Takes[_plays % Takes.Count];
        if (!take.IsReady)
            return this;
        Takes[++_plays % Takes.Count].Prepare();
        return take;
    }

    private short[] Make()
    {
        try
        {
            var samples = _make();
            if (samples.Length == Frames * Channels)
                return samples;
            Log.Error($"Sound {Name} has {samples.Length} samples, not {Frames * Channels}");
        }
        catch (Exception e)
        {
            Log.Error($"Sound {Name} can't be made", e);
        }
        return new short[Frames * Channels];
    }
}
