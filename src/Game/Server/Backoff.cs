namespace Duskroll.Server;

/// <summary>Exponential backoff: a request's retries become less frequent with each failure.</summary>
public sealed class Backoff
{
    private const float First = 2;
    private const float Longest = 600;

    private float _next = First;

    /// <summary>Returns the seconds until the next retry, and doubles them for the one after it.</summary>
    public float Next()
    {
        var delay = _next;
        _next = MathF.Min(2 * delay, Longest);
        return delay;
    }

    public void Reset() => _next = First;
}
