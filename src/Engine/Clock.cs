namespace Duskroll.Engine;

/// <summary>A host's clock: date and timers of its time provider, and game time, which pauses with the game and can be scaled.</summary>
public sealed class Clock(TimeProvider source)
{
    public const float PhysicsDelta = 1f / 30f;

    /// <summary>Maximum time that one frame advances the game, in seconds.</summary>
    public const double MaxFrameTime = 1.0 / 3.0;

    /// <summary>Seconds after the last frame at which the input of a slow one counts as made. If they were more, a player who fires on at
    /// 10 frames a second would seem to pause between his shots.</summary>
    private const double MaxInputDelay = 0.08;

    /// <summary>Frame rate at which motions that are defined per frame have their usual speed.</summary>
    public const int MotionRate = 60;

    // A frame of exactly one physics step must yield one step, although time stamps are rounded.
    private const double Tolerance = 1e-6;

    private readonly long _start = source.GetTimestamp();
    private long _last = source.GetTimestamp();
    private double _physicsDue;
    private float _frameDelta;
    private bool _inPhysicsStep;

    /// <summary>Date, time zone and timers. Thread-safe.</summary>
    public TimeProvider Source { get; } = source;

    public DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    public DateTime LocalNow => Source.GetLocalNow().DateTime;

    /// <summary>Real time since the host was created.</summary>
    public TimeSpan SinceStart => Source.GetElapsedTime(_start);

    /// <summary>Real time since the beginning of the last frame. Thread-safe.</summary>
    [ForTests]
    public TimeSpan SinceFrame => Source.GetElapsedTime(_last);

    /// <summary>Game time of this frame in seconds; inside a physics step, the length of that step.</summary>
    public float Delta => _inPhysicsStep ? PhysicsDelta : _frameDelta;

    public float UnscaledDelta { get; private set; }

    /// <summary>Game time since the host was created, in seconds.</summary>
    public double Time { get; private set; }

    public double UnscaledTime { get; private set; }

    /// <summary>Unscaled time that counts for the input of this frame. It is at most <see cref="MaxInputDelay"/> after the last frame:
    /// during a hang, the player sees nothing new.</summary>
    internal double InputTime { get; private set; }

    /// <summary>Game time covered by physics steps so far, in seconds.</summary>
    public double PhysicsTime { get; private set; }

    /// <summary>Game time in seconds from the last physics step to this frame.</summary>
    public float SincePhysics => (float)Math.Max(Time - PhysicsTime, 0);

    /// <summary>Speed of game time relative to real time; negative values count as 0.</summary>
    public float Scale { get; set => field = value > 0 ? value : 0; } = 1;

    public long Frame { get; private set; }

    internal void BeginFrame()
    {
        var now = Source.GetTimestamp();
        var elapsed = Math.Min(Source.GetElapsedTime(_last, now).TotalSeconds, MaxFrameTime);
        _last = now;
        Frame++;
        UnscaledDelta = (float)elapsed;
        InputTime = UnscaledTime + Math.Min(elapsed, MaxInputDelay);
        UnscaledTime += elapsed;
        _frameDelta = (float)(elapsed * Scale);
        Time += elapsed * Scale;
        _physicsDue += elapsed * Scale;
    }

    /// <summary>Consumes one physics step of the accumulated time; false when less than one is left.</summary>
    internal bool BeginPhysicsStep()
    {
        if (_physicsDue + Tolerance < PhysicsDelta)
            return false;
        _physicsDue -= PhysicsDelta;
        PhysicsTime += PhysicsDelta;
        return _inPhysicsStep = true;
    }

    internal void EndPhysicsStep() => _inPhysicsStep = false;

    /// <summary>Excludes the time since the last frame from game time, for example after a pause.</summary>
    internal void SkipGap() => _last = Source.GetTimestamp();
}
