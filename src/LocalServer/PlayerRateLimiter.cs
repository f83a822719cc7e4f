namespace Duskroll.LocalServer;

/// <summary>A rate limit for each player (token bucket). Thread-safe.</summary>
internal sealed class PlayerRateLimiter(TimeProvider time, int atOnce, TimeSpan each)
{
    private readonly TokenBucket _bucket = new(time, atOnce, each);
    private readonly Dictionary<UniqueId, long> _full = [];
    private int _sweepAt = 100;

    /// <summary>Takes a token of this player. Returns zero on success, otherwise how long to wait until there is one.</summary>
    public TimeSpan Take(UniqueId id)
    {
        lock (_full)
        {
            var full = _full.GetValueOrDefault(id);
            if (_bucket.Take(ref full) is { Ticks: > 0 } wait)
                return wait;
            if (_full.Count >= _sweepAt)
            {
                foreach (var (idle, _) in _full.Where(entry => _bucket.IsFull(entry.Value)).ToList())
                    _full.Remove(idle);
                _sweepAt = Math.Max(100, 2 * _full.Count);
            }
            _full[id] = full;
            return TimeSpan.Zero;
        }
    }
}
