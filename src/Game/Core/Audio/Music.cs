using System.Collections;
using Duskroll.Engine.Sound;

namespace Duskroll.Core.Audio;

/// <summary>Plays one track at a time, with cross-fades.</summary>
public sealed class Music : AutoCreateManager<Music>
{
    /// <summary>Minimum delay before a track starts, in seconds.</summary>
    public const double MinDelay = 0.25;

    private const int NumSources = 2;
    private const float VolumeAdjust = 0.3f;

    /// <summary>Cross-fade between two tracks that take turns, in seconds.</summary>
    private const float TurnTime = 1.5f;

    private readonly AudioSource[] _sources = [new() { Loop = true }, new() { Loop = true }];

    /// <summary>Volume of each source, without the master volume.</summary>
    private readonly float[] _levels = new float[NumSources];
    private float _volume = 1;
    /// <summary>Volume factor while the music is ducked.</summary>
    private float _duckFactor = 1;
    private double _duckUntil;
    private AudioClip? _current;
    /// <summary>Start of the current track, in seconds of the audio clock.</summary>
    private double _startTime;
    private int _currentSource;
    /// <summary>Tracks that take turns; empty when the current one repeats.</summary>
    private AudioClip[] _turns = [];
    /// <summary>The last of such tracks that was heard.</summary>
    private AudioClip? _lastTurn;
    private bool _mute;
    private bool _pause;

    /// <summary>The master volume, 0 to 1.</summary>
    public static float Volume
    {
        get => Instance?._volume ?? 1;
        set => Instance?.SetVolume(value);
    }

    public static bool Mute
    {
        get => Instance?._mute ?? false;
        set => Instance?.SetMute(value);
    }

    /// <summary>The playing track; null before it starts and while it fades out.</summary>
    public static AudioClip? Current =>
        Instance is { _current: { } clip } music && music.Now >= music._startTime && music._sources[music._currentSource].IsPlaying
            ? clip
            : null;

    /// <summary>Pauses the current track; a track that is fading out continues.</summary>
    [Unused]
    public static bool Pause
    {
        get => Instance?._pause ?? false;
        set => Instance?.SetPause(value);
    }

    /// <summary>Plays a track after fading out the current one. Times are in seconds of the audio clock.</summary>
    public static void Play(AudioClip clip, float volume = 1, float fadeDuration = 1, float delay = 0)
    {
        Instance?._turns = [];
        Instance?.PlayInternal(clip, volume * VolumeAdjust, fadeDuration, delay);
    }

    /// <summary>Plays several tracks one after the other, then the first again. Begins with the one after the last that was heard, so that
    /// short visits don't always have the same.</summary>
    public static void PlayInTurn(AudioClip[] clips, float delay = 0)
    {
        if (Instance is not { } music)
            return;
        var first = music.FindNext(clips);
        Host.Current.Get<AudioOutput>().Prepare(first);
        Play(first, delay: delay);
        music._turns = clips;
    }

    [Unused]
    public static void Play(AudioClipInfo clipInfo, float fadeDuration = 1, float delay = 0) =>
        Play(clipInfo.Clip, clipInfo.Volume, fadeDuration, delay);

    /// <summary>Lowers the music for some seconds, while a reward's sound plays.</summary>
    public static void Duck(float seconds) => Instance?._duckUntil = Instance.Now + seconds;

    public static void Stop(float fadeDuration = 1, float delay = 0) => Instance?.StopInternal(fadeDuration, delay);

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var source in _sources)
            Object.Add(source);
    }

    protected override void OnFrame()
    {
        if (_turns.Length > 1 && Current is { } clip)
            TakeTurns(clip);
        var factor = Maths.MoveTowards(_duckFactor, Now < _duckUntil ? 0.35f : 1, Clock.UnscaledDelta * 3);
        if (factor == _duckFactor)
            return;
        _duckFactor = factor;
        SetVolume(_volume);
    }

    /// <summary>Starts the next track when the current one ends. Its samples are computed before, but not while the game starts.</summary>
    private void TakeTurns(AudioClip clip)
    {
        _lastTurn = clip;
        var (next, time) = (FindNext(_turns), _sources[_currentSource].Time);
        if (time > clip.Length / 2)
            Host.Get<AudioOutput>().Prepare(next);
        if (time > clip.Length - TurnTime)
            PlayInternal(next, VolumeAdjust, TurnTime, MinDelay);
    }

    private AudioClip FindNext(AudioClip[] clips) => clips[(Array.IndexOf(clips, _lastTurn) + 1) % clips.Length];

    private double Now => Host.Get<AudioOutput>().Time;

    private void PlayInternal(AudioClip clip, float volume, float fadeDuration, double delay)
    {
        delay = Math.Max(delay, MinDelay);
        var next = (_currentSource + 1) % NumSources;
        SetLevel(next, 0);
        _sources[next].Stop();
        StopInternal(fadeDuration, delay);
        _sources[next].Clip = clip;
        _startTime = Now + delay;
        _sources[next].PlayAt(_startTime);
        if (fadeDuration > 0)
            StartRoutine(Fade(next, volume, fadeDuration, delay));
        else
            SetLevel(next, volume);
        (_currentSource, _current) = (next, clip);
    }

    private void StopInternal(float fadeDuration, double delay)
    {
        _current = null;
        StopRoutines();
        for (var i = 0; i < NumSources; i++)
        {
            if (!_sources[i].IsPlaying)
                continue;
            if (fadeDuration > 0)
            {
                StartRoutine(Fade(i, 0, fadeDuration, delay));
                _sources[i].EndAt(Now + fadeDuration + delay);
            }
            else
            {
                Silence(i);
            }
        }
    }

    private IEnumerator Fade(int source, float target, float duration, double delay)
    {
        for (var begin = Now + delay; Now < begin;)
            yield return null;
        var start = Now;
        var from = _levels[source];
        while (Now - start < duration)
        {
            SetLevel(source, Maths.Lerp(from, target, (float)(Now - start) / duration));
            yield return null;
        }
        SetLevel(source, target);
        if (target == 0)
            Silence(source);
    }

    private void Silence(int source)
    {
        _sources[source].Stop();
        _sources[source].Clip = null;
    }

    private void SetLevel(int source, float level)
    {
        _levels[source] = level;
        _sources[source].Volume = level * _volume * _duckFactor;
    }

    private void SetVolume(float volume)
    {
        _volume = Maths.Clamp01(volume);
        for (var i = 0; i < NumSources; i++)
            SetLevel(i, _levels[i]);
    }

    private void SetMute(bool mute)
    {
        _mute = mute;
        foreach (var source in _sources)
            source.Mute = mute;
    }

    private void SetPause(bool pause)
    {
        _pause = pause;
        if (pause)
            _sources[_currentSource].Pause();
        else if (!_sources[_currentSource].IsPlaying)
            _sources[_currentSource].Play();
    }
}
