namespace Duskroll.LocalServer;

/// <summary>A rate limit for each player or address (token bucket). Thread-safe.</summary>
internal sealed class RateLimiter<T>(TimeProvider time, int atOnce, TimeSpan each) where T : notnull
{
    private readonly TokenBucket _bucket = new(time, atOnce, each);
    private readonly Dictionary<T, long> _full = [];
    private int _sweepAt = 100;

    /// <summary>Takes a token. Returns zero on success, otherwise how long to wait until there is one.</summary>
    public TimeSpan Take(T who)
    {
        lock (_full)
        {
            var full = _full.GetValueOrDefault(who);
            if (_bucket.Take(ref full) is { Ticks: > 0 } wait)
                return wait;
            if (_full.Count >= _sweepAt)
            {
                foreach (var (idle, _) in _full.Where(entry => _bucket.IsFull(entry.Value)).ToList())
                    _full.Remove(idle);
                _sweepAt = Math.Max(100, 2 * _full.Count);
            }
            _full[who] = full;
            return TimeSpan.Zero;
        }
    }
}
