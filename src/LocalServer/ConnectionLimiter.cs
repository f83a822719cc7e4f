using System.Net;

namespace Duskroll.LocalServer;

/// <summary>Limits the simultaneous connections of each address, so that nobody uses up the server's memory. Thread-safe.</summary>
internal sealed class ConnectionLimiter
{
    /// <summary>Enough for a large household behind one address.</summary>
    public const int MaxEach = 300;

    private readonly Dictionary<IPAddress, int> _counts = [];

    /// <summary>Counts a new connection; returns false when the address has too many. Each success needs a <see cref="Leave"/>.</summary>
    public bool TryEnter(IPAddress address)
    {
        lock (_counts)
        {
            var count = _counts.GetValueOrDefault(address);
            if (count == MaxEach)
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
