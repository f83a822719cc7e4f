using System.Net.NetworkInformation;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.Engine.Web;

/// <summary>Measures how far away hosts are.</summary>
public class Echo
{
    public const int NoAnswer = -1;

    private static readonly TimeSpan _longest = TimeSpan.FromSeconds(1);

    /// <summary>Tells how many milliseconds an echo takes, on the host's thread. Where echoes aren't allowed nobody answers.</summary>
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
