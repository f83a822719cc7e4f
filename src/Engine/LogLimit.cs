using System.Threading;

namespace Duskroll.Engine;

/// <summary>Writes what strangers can cause as often as they like: some lines at once, and after that one now and then, which tells how
/// many it stands for. For any thread.</summary>
public sealed class LogLimit(TimeProvider time, int atOnce = 5, int secondsEach = 60)
{
    private readonly Lock _lock = new();
    private readonly Rate _rate = new(time, atOnce, TimeSpan.FromSeconds(secondsEach));
    private long _full;
    private int _unsaid;

    /// <summary>The one of a run, for what comes over its lines.</summary>
    public LogLimit(Host host) : this(host.Clock.Source)
    {
    }

    public void Write(Log.Level level, string text)
    {
        int unsaid;
        lock (_lock)
        {
            if (_rate.Take(ref _full) > TimeSpan.Zero)
            {
                _unsaid++;
                return;
            }
            (unsaid, _unsaid) = (_unsaid, 0);
        }
        Log.Write(level, unsaid == 0 ? text : $"{text} (and {unsaid} more that nobody wrote down)");
    }
}
