namespace Duskroll.LocalServer;

/// <summary>How often each may do something: so many times at once, and after that one by one. For any thread.</summary>
internal sealed class Allowance(TimeProvider time, int atOnce, TimeSpan each)
{
    private readonly Rate _rate = new(time, atOnce, each);
    private readonly Dictionary<UniqueId, long> _full = [];
    private int _sweepAt = 100;

    /// <summary>Answers how long he has to wait for it; that is no time at all when he has taken one.</summary>
    public TimeSpan Take(UniqueId id)
    {
        lock (_full)
        {
            var full = _full.GetValueOrDefault(id);
            if (_rate.Take(ref full) is { Ticks: > 0 } wait)
                return wait;
            if (_full.Count >= _sweepAt)
            {
                foreach (var (idle, _) in _full.Where(entry => _rate.IsFull(entry.Value)).ToList())
                    _full.Remove(idle);
                _sweepAt = Math.Max(100, 2 * _full.Count);
            }
            _full[id] = full;
            return TimeSpan.Zero;
        }
    }
}
