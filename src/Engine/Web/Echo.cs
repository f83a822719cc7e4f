using System.Net.NetworkInformation;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.Engine.Web;

/// <summary>Measures the round-trip time to hosts (ping).</summary>
public class Echo
{
    public const int NoAnswer = -1;

    private static readonly TimeSpan _longest = TimeSpan.FromSeconds(1);

    /// <summary>Reports the round-trip time in milliseconds on the host's thread, or <see cref="NoAnswer"/> on timeout or where ping isn't
    /// permitted.</summary>
    public virtual void Ask(string address, Action<int> answered)
    {
        var host = Host.Current;
        Task.Run(async () =>
        {
            var time = NoAnswer;
            try
            {
                using var ping = new Ping();
                var reply = await ping.SendPingAsync(address, (int)_longest.TotalMilliseconds).WaitAsync(_longest);
                if (reply.Status == IPStatus.Success)
                    time = (int)reply.RoundtripTime;
            }
            catch (Exception e) when (e is PingException or TimeoutException or PlatformNotSupportedException or InvalidOperationException
                or ArgumentException)
            {
                Log.Info($"{address} can't be asked for an echo: {e.Message}");
            }
            host.Post(() => answered(time));
        });
    }
}
