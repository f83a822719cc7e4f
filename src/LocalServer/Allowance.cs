namespace Duskroll.LocalServer;

/// <summary>How often somebody may do something: so many times at once, and after that one by one. For any thread.</summary>
internal sealed class Allowance(TimeProvider time, int atOnce, TimeSpan each)
{
    private readonly Dictionary<UniqueId, long> _full = [];
    private int _sweepAt = 100;

    /// <summary>Answers how long he has to wait for it; that is no time at all when he has taken one.</summary>
    public TimeSpan Take(UniqueId id)
    {
        lock (_full)
        {
            // What he has taken comes back one after the other. All of it is there again at this moment.
            var now = time.GetTimestamp();
            var full = Math.Max(now, _full.GetValueOrDefault(id)) + Ticks(each);
            if (full - now is var missing && missing > Ticks(each * atOnce))
                return time.GetElapsedTime(0, missing - Ticks(each * atOnce));
            if (_full.Count >= _sweepAt)
            {
                foreach (var (idle, _) in _full.Where(entry => entry.Value <= now).ToList())
                    _full.Remove(idle);
                _sweepAt = Math.Max(100, 2 * _full.Count);
            }
            _full[id] = full;
            return TimeSpan.Zero;
        }
    }

    private long Ticks(TimeSpan span) => (long)(span.TotalSeconds * time.TimestampFrequency);
}
