namespace Duskroll.Engine;

/// <summary>How often something may be done: so many times at once, and after that one by one. What was taken comes back one after the
/// other; whoever takes keeps the moment at which all of it is there again, which begins as 0.</summary>
public sealed class Rate(TimeProvider time, int atOnce, TimeSpan each)
{
    private readonly long _each = (long)(each.TotalSeconds * time.TimestampFrequency);

    /// <summary>Answers how long there is to wait for it; that is no time at all when one was taken.</summary>
    public TimeSpan Take(ref long full)
    {
        var now = time.GetTimestamp();
        var next = Math.Max(now, full) + _each;
        if (next - now > _each * atOnce)
            return time.GetElapsedTime(0, next - now - (_each * atOnce));
        full = next;
        return TimeSpan.Zero;
    }

    /// <summary>Whether all of it is there.</summary>
    public bool IsFull(long full) => full <= time.GetTimestamp();
}
