using System.Threading;

namespace Duskroll.Engine;

/// <summary>Rate-limits log lines that remote peers can cause: a burst, then one for each interval, which counts those that were
/// suppressed. Thread-safe.</summary>
public sealed class LogLimit(TimeProvider time, int atOnce = 5, int secondsEach = 60)
{
    private readonly Lock _lock = new();
    private readonly TokenBucket _bucket = new(time, atOnce, TimeSpan.FromSeconds(secondsEach));
    private long _full;
    private int _suppressed;

    /// <summary>The limit that all connections of a run share.</summary>
    public LogLimit(Host host) : this(host.Clock.Source)
    {
    }

    public void Write(Log.Level level, string text)
    {
        int suppressed;
        lock (_lock)
        {
            if (_bucket.Take(ref _full) > TimeSpan.Zero)
            {
                _suppressed++;
                return;
            }
            (suppressed, _suppressed) = (_suppressed, 0);
        }
        Log.Write(level, suppressed == 0 ? text : $"{text} (and {suppressed} more were suppressed)");
    }
}
