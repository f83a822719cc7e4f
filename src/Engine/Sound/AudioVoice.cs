namespace Duskroll.Engine.Sound;

/// <summary>A clip that is being played. The host's thread sets its parameters; the audio thread mixes it.</summary>
internal sealed class AudioVoice(AudioClip clip, AudioSource source, float scale)
{
    /// <summary>Cutoff frequency in Hz at which the filter is inaudible.</summary>
    public const float FullBrightness = 24000;

    private const float Inaudible = 0.0002f;

    /// <summary>Maximum pitch change of a loop per second, so that engine sounds change smoothly.</summary>
    private const float FastestTurn = 0.4f;

    private double _position;
    private double _turnedAt = double.NaN;
    private SoundFilter _leftAir = new(0);
    private SoundFilter _rightAir = new(0);
    private float _left;
    private float _right;
    private bool _isHeard;
    private float _timeToGo;

    public AudioClip Clip { get; } = clip;

    public AudioSource Source { get; } = source;

    /// <summary>Volume of this playback, multiplied by that of the source.</summary>
    public float Scale { get; } = scale;

    public bool Loop { get; set; }

    public bool Paused { get; set; }

    public double StartAt { get; init; }

    public double EndAt { get; set; } = double.PositiveInfinity;

    public float Pitch { get; private set; } = 1;

    /// <summary>Cutoff frequency of the low-pass filter, in Hz.</summary>
    public float Brightness { get; set; } = FullBrightness;

    /// <summary>Stereo width of the clip: 0 is mono, as for distant sounds at the side.</summary>
    public float Width { get; set; } = 1;

    /// <summary>Target volume of the left channel, reached at the end of the next buffer.</summary>
    public float Left { get; set; }

    public float Right { get; set; }

    /// <summary>True while the voice fades out.</summary>
    public bool Stopping { get; private set; }

    public bool Ended { get; set; }

    public bool IsOver => Ended || Stopping;

    /// <summary>Playback position in seconds.</summary>
    public double Position
    {
        get => _position / Clip.Rate;
        set => _position = Math.Clamp(value * Clip.Rate, 0, Clip.Frames);
    }

    /// <summary>Sets the pitch; a loop that is already playing changes gradually.</summary>
    public void TurnTo(float pitch, double now)
    {
        Pitch = Loop && !double.IsNaN(_turnedAt) ? Maths.MoveTowards(Pitch, pitch, (float)(now - _turnedAt) * FastestTurn) : pitch;
        _turnedAt = now;
    }

    /// <summary>Fades out over the next buffer, or over some seconds.</summary>
    public void Stop(float seconds = 0)
    {
        (Stopping, _timeToGo) = (true, seconds);
        if (seconds == 0)
            (Left, Right) = (0, 0);
    }

    /// <summary>Advances the position without mixing.</summary>
    public void Skip(double now, double seconds)
    {
        var from = Math.Max(now, StartAt);
        var until = Math.Min(now + seconds, EndAt);
        if (!Paused && until > from)
            Move((until - from) * Clip.Rate * Pitch);
        Ended |= Stopping || now + seconds >= EndAt;
    }

    /// <summary>Adds the voice to interleaved stereo samples; <paramref name="now"/> is the audio clock at the first.</summary>
    public void Mix(Span<float> buffer, double now, int rate)
    {
        var frames = buffer.Length / 2;
        if (Stopping)
            FadeAway((float)frames / rate);
        var first = (int)Math.Clamp(Math.Ceiling((StartAt - now) * rate), 0, frames);
        var last = (int)Math.Clamp(Math.Floor((EndAt - now) * rate), 0, frames);
        if (!Paused && first < last)
        {
            if (Clip.IsReady)
                Add(buffer, first, last, rate);
            else
                Clip.Prepare();
        }
        Ended |= (Stopping && _timeToGo <= 0) || last < frames;
    }

    private void FadeAway(float seconds)
    {
        var rest = _timeToGo > seconds && _isHeard ? 1 - (seconds / _timeToGo) : 0;
        (Left, Right) = (_left * rest, _right * rest);
        _timeToGo = MathF.Max(Left, Right) > Inaudible ? _timeToGo - seconds : 0;
    }

    private void Add(Span<float> buffer, int first, int last, int rate)
    {
        // Loops have no quiet beginning, so they fade in.
        if (!_isHeard)
            (_left, _right, _isHeard) = Loop ? (0, 0, true) : (Left, Right, true);
        var samples = Clip.Samples;
        var step = (double)Clip.Rate / rate * Pitch;
        var left = _left;
        var right = _right;
        var leftStep = (Left - left) / (last - first);
        var rightStep = (Right - right) / (last - first);
        if (MathF.Max(MathF.Max(left, Left), MathF.Max(right, Right)) < Inaudible)
        {
            Move(step * (last - first));
            (_left, _right) = (Left, Right);
            return;
        }
        var stereo = Clip.Channels == 2;
        var isMuffled = Brightness < FullBrightness;
        _leftAir.Tune(Brightness, rate);
        _rightAir.Tune(Brightness, rate);
        for (var i = first; i < last && !Ended; i++)
        {
            var at = (int)_position;
            var part = (float)(_position - at);
            var next = at + 1 < Clip.Frames ? at + 1 : Loop ? 0 : at;
            left += leftStep;
            right += rightStep;
            if (stereo)
            {
                var (l, r) =
                    (Between(samples[2 * at], samples[2 * next], part), Between(samples[(2 * at) + 1], samples[(2 * next) + 1], part));
                var other = (l - r) * 0.5f * (1 - Width);
                (l, r) = (l - other, r + other);
                if (isMuffled)
                    (l, r) = (_leftAir.Split(l).Low, _rightAir.Split(r).Low);
                buffer[2 * i] += l * left;
                buffer[(2 * i) + 1] += r * right;
            }
            else
            {
                var sample = Between(samples[at], samples[next], part);
                if (isMuffled)
                    sample = _leftAir.Split(sample).Low;
                buffer[2 * i] += sample * left;
                buffer[(2 * i) + 1] += sample * right;
            }
            Move(step);
        }
        (_left, _right) = (Left, Right);
    }

    private static float Between(short a, short b, float part) => (a + ((b - a) * part)) * (1f / 32768);

    private void Move(double frames)
    {
        _position += frames;
        if (_position < Clip.Frames && _position >= 0)
            return;
        if (Loop && Clip.Frames > 0)
        {
            _position %= Clip.Frames;
            if (_position < 0)
                _position += Clip.Frames;
        }
        else
        {
            _position = Math.Clamp(_position, 0, Clip.Frames);
            Ended = true;
        }
    }
}
