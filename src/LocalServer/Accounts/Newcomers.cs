using System.Net;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Lets in who has no account yet: so many an hour from one address that friends have room, and nobody fills the disk. This
/// machine's own games are not counted. For any thread.</summary>
internal sealed class Newcomers(TimeProvider time)
{
    private const int MostAnHour = 60;

    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);

    private readonly Dictionary<IPAddress, int> _let = [];
    private long _since = time.GetTimestamp();

    public void Admit(IPAddress address)
    {
        if (IPAddress.IsLoopback(address))
            return;
        lock (_let)
        {
            if (time.GetElapsedTime(_since) > _hour)
            {
                _let.Clear();
                _since = time.GetTimestamp();
            }
            if ((_let[address] = _let.GetValueOrDefault(address) + 1) > MostAnHour)
                throw new Refusal("Too many accounts begin there");
        }
    }
}
