using System.Net;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Rate-limits new accounts by address, so that nobody fills the disk. Games on this machine are exempt. Thread-safe.</summary>
internal sealed class NewAccountLimiter(TimeProvider time)
{
    private const int MaxPerHour = 60;

    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);

    private readonly Dictionary<IPAddress, int> _counts = [];
    private long _since = time.GetTimestamp();

    public void Admit(IPAddress address)
    {
        if (IPAddress.IsLoopback(address))
            return;
        lock (_counts)
        {
            if (time.GetElapsedTime(_since) > _hour)
            {
                _counts.Clear();
                _since = time.GetTimestamp();
            }
            if ((_counts[address] = _counts.GetValueOrDefault(address) + 1) > MaxPerHour)
                throw new Refusal("Too many accounts begin there");
        }
    }
}
