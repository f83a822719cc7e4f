namespace Duskroll.Engine;

/// <summary>A rate limit (token bucket): <paramref name="atOnce"/> calls in a burst, then one for each interval <paramref name="each"/>.
/// The caller keeps the state, a timestamp that starts at 0, so that one bucket serves many clients.</summary>
public sealed class TokenBucket(TimeProvider time, int atOnce, TimeSpan each)
{
    private readonly long _each = (long)(each.TotalSeconds * time.TimestampFrequency);

    /// <summary>Takes a token. Returns zero on success, otherwise how long to wait until there is one.</summary>
    public TimeSpan Take(ref long full)
    {
        var now = time.GetTimestamp();
        var next = Math.Max(now, full) + _each;
        if (next - now > _each * atOnce)
            return time.GetElapsedTime(0, next - now - (_each * atOnce));
        full = next;
        return TimeSpan.Zero;
    }

    /// <summary>True when no token is missing, so that <paramref name="full"/> needn't be kept.</summary>
    public bool IsFull(long full) => full <= time.GetTimestamp();
}
