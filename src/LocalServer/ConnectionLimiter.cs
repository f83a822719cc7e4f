using System.Net;

namespace Duskroll.LocalServer;

/// <summary>Limits the connections of each address: the simultaneous ones, so that nobody uses up the server's memory, and the new ones,
/// since a TLS handshake costs as much as dozens of requests. Thread-safe.</summary>
internal sealed class ConnectionLimiter(TimeProvider time)
{
    /// <summary>Enough for a large household behind one address.</summary>
    public const int MaxEach = 300;

    private static readonly TimeSpan _perConnection = TimeSpan.FromSeconds(0.05);

    private readonly Dictionary<IPAddress, int> _counts = [];

    /// <summary>Connections to localhost are exempt.</summary>
    private readonly RateLimiter<IPAddress> _rate = new(time, MaxEach, _perConnection);

    /// <summary>Counts a new connection; returns false when the address has too many. Each success needs a <see cref="Leave"/>.</summary>
    public bool TryEnter(IPAddress address)
    {
        lock (_counts)
        {
            var count = _counts.GetValueOrDefault(address);
            if (count == MaxEach || (!IPAddress.IsLoopback(address) && _rate.Take(address) > TimeSpan.Zero))
                return false;
            _counts[address] = count + 1;
            return true;
        }
    }

    public void Leave(IPAddress address)
    {
        lock (_counts)
        {
            if (--_counts[address] == 0)
                _counts.Remove(address);
        }
    }
}
