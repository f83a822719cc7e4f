namespace Duskroll.Engine.Sound;

/// <summary>Plays sounds at its object's position: one clip, and any number of one-shots on top. Stops when its object is deactivated or
/// destroyed.</summary>
public sealed class AudioSource : Component
{
    /// <summary>Distance within which a sound has no direction, in metres.</summary>
    private const float Surroundings = 8;

    /// <summary>Distance over which the air halves the highest audible frequency, in metres.</summary>
    private const float HalfBrightness = 35;

    /// <summary>Fade-out of a loop whose object is deactivated, in seconds.</summary>
    private const float TimeToGo = 0.5f;

    private readonly List<AudioVoice> _shots = [];
    private AudioVoice? _voice;
    private float _volume = 1;
    private float _pitch = 1;
    private bool _loop;

    public AudioClip? Clip { get; set; }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => _volume;
        set => _volume = Maths.Clamp01(value);
    }

    /// <summary>Playback speed; 2 is an octave higher.</summary>
    public float Pitch
    {
        get => _pitch;
        set => _pitch = Math.Clamp(value, 0, 4);
    }

    public bool Loop
    {
        get => _loop;
        set
        {
            _loop = value;
            if (_voice != null)
                _voice.Loop = value;
        }
    }

    public bool Mute { get; set; }

    public bool PlaysWhenEnabled { get; set; }

    /// <summary>0 for sounds without a position, 1 for full distance attenuation and panning.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Distance up to which the volume is constant; beyond, it at least halves with each doubling.</summary>
    public float MinDistance { get; set; } = Surroundings;

    /// <summary>Distance from which the sound is inaudible.</summary>
    public float MaxDistance { get; set; } = 250;

    /// <summary>The mixer group; null for none.</summary>
    public AudioMixerGroup? Group { get; set; }

    /// <summary>True while the clip plays or is scheduled. One-shots don't count.</summary>
    public bool IsPlaying => _voice is { IsOver: false, Paused: false };

    /// <summary>Playback position in seconds.</summary>
    public double Time
    {
        get => _voice is { IsOver: false } ? _voice.Position : 0;
        set
        {
            if (_voice != null)
                _voice.Position = value;
        }
    }

    /// <summary>Plays the clip from the start, or resumes it when paused.</summary>
    public void Play()
    {
        if (_voice is { IsOver: false, Paused: true })
            _voice.Paused = false;
        else
            PlayAt(0);
    }

    /// <summary>Schedules the clip to start at a time of the audio clock.</summary>
    public void PlayAt(double time)
    {
        StopClip();
        if (Clip != null && ActiveInScene && Enabled)
            _voice = Output.Play(new AudioVoice(Clip.NextTake(), this, 1) { Loop = Loop, StartAt = time });
    }

    /// <summary>Schedules the end of the clip at a time of the audio clock.</summary>
    public void EndAt(double time)
    {
        if (_voice != null)
            _voice.EndAt = time;
    }

    /// <summary>Plays a clip once, in addition to everything else.</summary>
    public void PlayOneShot(AudioClip clip, float volume = 1)
    {
        if (!ActiveInScene || !Enabled)
            return;
        _shots.RemoveAll(static v => v.Ended);
        _shots.Add(Output.Play(new AudioVoice(clip.NextTake(), this, Maths.Clamp01(volume))));
    }

    /// <summary>Stops the clip and all one-shots.</summary>
    public void Stop()
    {
        StopClip();
        foreach (var shot in _shots)
            Output.Stop(shot);
        _shots.Clear();
    }

    /// <summary>Fades the clip out over some seconds.</summary>
    public void FadeOut(float seconds)
    {
        if (_voice != null)
            Output.Stop(_voice, seconds);
        _voice = null;
    }

    [Unused]
    public void Pause()
    {
        if (_voice != null)
            _voice.Paused = true;
    }

    protected override void OnEnabled()
    {
        if (PlaysWhenEnabled)
            Play();
    }

    /// <summary>Loops fade out instead of stopping abruptly.</summary>
    protected override void OnDisabled()
    {
        if (_voice is { Loop: true, Paused: false })
            FadeOut(TimeToGo);
        Stop();
    }

    /// <summary>Updates a voice's volume, panning and filter for the current positions.</summary>
    internal void Tune(AudioVoice voice, AudioOutput output)
    {
        if (voice.Stopping)
            return;
        voice.TurnTo(Pitch, output.Time);
        var gain = Mute || Destroyed ? 0 : Volume * voice.Scale * (Group?.Gain ?? 1) * output.Volume;
        var (near, side, distance) = gain > 0 && SpatialBlend > 0 ? Hear(output) : (1, 0, 0);
        gain *= near;
        voice.Brightness = AudioVoice.FullBrightness * MathF.Pow(0.5f, distance / HalfBrightness);
        voice.Width = 1 - MathF.Abs(side);
        // Sounds at the side are quieter in the far channel, but not louder in the near one.
        var angle = (side + 1) * MathF.PI / 4;
        voice.Left = gain * MathF.Min(1, MathF.Cos(angle) * MathF.Sqrt(2));
        voice.Right = gain * MathF.Min(1, MathF.Sin(angle) * MathF.Sqrt(2));
    }

    private AudioOutput Output => Host.Get<AudioOutput>();

    private (float Near, float Side, float Distance) Hear(AudioOutput output)
    {
        if (output.FindListener() is not { } listener)
            return (1, 0, 0);
        var way = Object.Position - listener.Position;
        var distance = way.Length();
        var near = distance <= MinDistance ? 1 : MinDistance / distance * (1 - Maths.InverseLerp(MinDistance, MaxDistance, distance));
        var side = distance < 0.01f
            ? 0
            : Vector3.Dot(way / distance, listener.Right) * Maths.InverseLerp(0, Surroundings, distance) * 0.85f;
        return (Maths.Lerp(1, near, SpatialBlend), side * SpatialBlend, distance * SpatialBlend);
    }

    private void StopClip() => FadeOut(0);
}
