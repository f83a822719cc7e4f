namespace Duskroll.Engine;

/// <summary>A host's time: the calendar and the timers of its time provider, and the game's own time, which stands still
/// while the game is paused and can run slower or faster.</summary>
public sealed class Clock(TimeProvider source)
{
    public const float PhysicsDelta = 1f / 30f;

    /// <summary>The longest time that one frame may count for.</summary>
    public const double LongestFrame = 1.0 / 3.0;

    /// <summary>How often a second a motion is made that is told as an amount per frame.</summary>
    public const int MotionRate = 60;

    // Provider ticks are coarser than a third of a thirtieth: a frame of one step must give one step.
    private const double Tolerance = 1e-6;

    private readonly long _start = source.GetTimestamp();
    private long _last = source.GetTimestamp();
    private double _physicsDue;
    private double _motionDue;
    private float _frameDelta;
    private bool _inPhysicsStep;

    /// <summary>Date, time zone and timers; safe to use on any thread.</summary>
    public TimeProvider Source { get; } = source;

    public DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    public DateTime LocalNow => Source.GetLocalNow().DateTime;

    /// <summary>The real time since the host was made.</summary>
    public TimeSpan SinceStart => Source.GetElapsedTime(_start);

    /// <summary>The game time of this frame; inside a physics step the length of that step.</summary>
    public float Delta => _inPhysicsStep ? PhysicsDelta : _frameDelta;

    public float UnscaledDelta { get; private set; }

    /// <summary>The game time since the host was made, in seconds.</summary>
    public double Time { get; private set; }

    public double UnscaledTime { get; private set; }

    /// <summary>The time that the physics steps so far have covered.</summary>
    public double PhysicsTime { get; private set; }

    /// <summary>How many sixtieths of a second of game time this frame brings: a motion that is told as an amount per frame is
    /// made so many times, and is as fast on every machine.</summary>
    public int MotionSteps { get; private set; }

    /// <summary>How fast game time runs against real time; never backwards.</summary>
    public float Scale { get; set => field = value > 0 ? value : 0; } = 1;

    public long Frame { get; private set; }

    internal void BeginFrame()
    {
        var now = Source.GetTimestamp();
        var elapsed = Math.Min(Source.GetElapsedTime(_last, now).TotalSeconds, LongestFrame);
        _last = now;
        Frame++;
        UnscaledDelta = (float)elapsed;
        UnscaledTime += elapsed;
        _frameDelta = (float)(elapsed * Scale);
        Time += elapsed * Scale;
        _physicsDue += elapsed * Scale;
        _motionDue += elapsed * Scale * MotionRate;
        MotionSteps = (int)(_motionDue + Tolerance);
        _motionDue -= MotionSteps;
    }

    /// <summary>Takes one physics step off the time that is due for it; false when there is not enough left.</summary>
    internal bool BeginPhysicsStep()
    {
        if (_physicsDue + Tolerance < PhysicsDelta)
            return false;
        _physicsDue -= PhysicsDelta;
        PhysicsTime += PhysicsDelta;
        return _inPhysicsStep = true;
    }

    internal void EndPhysicsStep() => _inPhysicsStep = false;

    /// <summary>Forgets the real time that passed since the last frame.</summary>
    internal void SkipGap() => _last = Source.GetTimestamp();
}
