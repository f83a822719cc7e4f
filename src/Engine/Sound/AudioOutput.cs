using System.Threading;
using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Sound;

/// <summary>Mixes all sounds of a host into one stereo stream. An audio device sets <see cref="HasDevice"/> and calls <see cref="Read"/>
/// for more samples. Without a device, the audio clock follows the frames and nothing is mixed.</summary>
public sealed class AudioOutput
{
    /// <summary>Sample rate in Hz.</summary>
    public const int Rate = 48000;

    private const int MaxVoices = 64;

    /// <summary>Time after which the clock goes on without a device that asks for no samples, for example while the system connects another
    /// one. Otherwise all sounds of that time would be heard at once afterwards.</summary>
    private static readonly TimeSpan _deviceTimeout = TimeSpan.FromSeconds(0.25);

    /// <summary>Threshold of the limiter, which prevents clipping.</summary>
    private const float Ceiling = 0.94f;

    private readonly Host _host;
    private readonly Lock _gate = new();
    private readonly List<AudioVoice> _voices = [];
    private readonly List<AudioVoice> _updated = [];
    private double _time;
    private float _gain = 1;
    private TimeSpan _lastRead;
    private volatile bool _hasDevice;

    public AudioOutput(Host host)
    {
        _host = host;
        host.Hook(FramePhase.Drawing, Update);
    }

    /// <summary>Whether an audio device reads the stream and thereby drives the clock.</summary>
    public bool HasDevice
    {
        get => _hasDevice;
        set => (_hasDevice, _lastRead) = (value, _host.Clock.SinceStart);
    }

    /// <summary>Audio clock in seconds.</summary>
    public double Time
    {
        get => Volatile.Read(ref _time);
        private set => Volatile.Write(ref _time, value);
    }

    /// <summary>Position from which spatial sounds are heard; the first camera's when null.</summary>
    public SceneObject? Listener { get; set; }

    /// <summary>Master volume, 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    [ForTests]
    internal int VoiceCount
    {
        get
        {
            lock (_gate)
                return _voices.Count;
        }
    }

    /// <summary>Fills a buffer with interleaved stereo samples and advances the clock. Called on the device's thread. Fades out while the
    /// host is paused.</summary>
    public void Read(Span<float> buffer)
    {
        buffer.Clear();
        _lastRead = _host.Clock.SinceStart;
        var isPaused = _host.Paused;
        if (isPaused && _gain == 0)
            return;
        lock (_gate)
        {
            var now = Time;
            foreach (var voice in _voices)
                voice.Mix(buffer, now, Rate);
            _voices.RemoveAll(static v => v.Ended);
            Time = now + (buffer.Length / 2 / (double)Rate);
        }
        Limit(buffer, isPaused ? 0 : 1);
    }

    /// <summary>Starts computing a clip's samples in advance, so that it plays without a delay. Without a device nobody hears it, and
    /// they are computed when one first plays it.</summary>
    public void Prepare(AudioClip clip)
    {
        if (HasDevice)
            clip.Prepare();
    }

    internal SceneObject? FindListener()
    {
        if (Listener.Exists())
            return Listener;
        var cameras = _host.Get<Stage>().Cameras;
        return cameras.Count > 0 ? cameras[0].Object : null;
    }

    internal AudioVoice Play(AudioVoice voice)
    {
        voice.Source.Tune(voice, this);
        lock (_gate)
        {
            if (_voices.Count >= MaxVoices)
                DropQuietest();
            _voices.Add(voice);
        }
        return voice;
    }

    internal void Stop(AudioVoice voice, float seconds = 0)
    {
        lock (_gate)
            voice.Stop(seconds);
    }

    /// <summary>Limiter: lowers the volume within a millisecond before a peak would clip, and restores it over a third of a second.
    /// Remaining peaks are soft-clipped.</summary>
    private void Limit(Span<float> buffer, float most)
    {
        var peak = 0f;
        foreach (var sample in buffer)
            peak = MathF.Max(peak, MathF.Abs(sample));
        var frames = buffer.Length / 2;
        var goal = MathF.Min(most, _gain + (frames * 3f / Rate));
        var isFalling = peak * goal > Ceiling;
        if (isFalling)
            goal = Ceiling / peak;
        var step = (goal - _gain) / Math.Clamp(frames, 1, isFalling ? Rate / 1000 : int.MaxValue);
        for (var i = 0; i + 1 < buffer.Length; i += 2)
        {
            _gain = step < 0 ? MathF.Max(goal, _gain + step) : MathF.Min(goal, _gain + step);
            buffer[i] = Round(buffer[i] * _gain);
            buffer[i + 1] = Round(buffer[i + 1] * _gain);
        }
        _gain = goal;

        static float Round(float sample)
        {
            const float Knee = 0.85f;
            var over = MathF.Abs(sample) - Knee;
            return over <= 0 ? sample : MathF.CopySign(Knee + ((Ceiling - Knee) * MathF.Tanh(over / (Ceiling - Knee))), sample);
        }
    }

    private void DropQuietest()
    {
        var least = _voices[0];
        foreach (var voice in _voices)
        {
            if (!voice.Loop && (least.Loop || voice.Left + voice.Right < least.Left + least.Right))
                least = voice;
        }
        least.Ended = true;
        _voices.Remove(least);
    }

    private void Update()
    {
        lock (_gate)
        {
            if (!HasDevice || _host.Clock.SinceStart - _lastRead > _deviceTimeout)
            {
                var seconds = _host.Clock.UnscaledDelta;
                foreach (var voice in _voices)
                    voice.Skip(Time, seconds);
                Time += seconds;
            }
            _voices.RemoveAll(static v => v.Ended);
            _updated.AddRange(_voices);
        }
        foreach (var voice in _updated)
            voice.Source.Tune(voice, this);
        _updated.Clear();
    }
}
