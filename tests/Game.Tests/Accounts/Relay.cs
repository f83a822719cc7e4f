using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Tasks = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

/// <summary>Passes on all bytes between a game and an account server. Can lose an answer: the server has carried out the request, and the
/// game never learns of it.</summary>
internal sealed class Relay : IDisposable
{
    /// <summary>First byte of the packages that contain answers and pushes, unlike heartbeats and handshakes.</summary>
    private const byte Data = 4;

    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly int _server;
    private readonly StringBuilder _sent = new();
    private byte[]? _route;
    private int _losses;

    public Relay(int server)
    {
        _server = server;
        _listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Closes the connection instead of passing on the answer to the next request with this route.</summary>
    public void LoseAnswerTo(string route) => Volatile.Write(ref _route, Encoding.UTF8.GetBytes(route));

    /// <summary>Returns how often the game has sent a request with this route.</summary>
    public int CountRequests(string route)
    {
        lock (_sent)
            return _sent.ToString().Split(route).Length - 1;
    }

    public void Dispose() => _listener.Dispose();

    private async Tasks Accept()
    {
        try
        {
            while (true)
                _ = Connect(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private async Tasks Connect(TcpClient game)
    {
        using (game)
        using (var server = new TcpClient())
        {
            (game.NoDelay, server.NoDelay) = (true, true);
            try
            {
                await server.ConnectAsync(IPAddress.Loopback, _server);
            }
            catch (SocketException)
            {
                // The server is stopped.
                return;
            }
            await Tasks.WhenAny(
                Pass(game.GetStream(), server.GetStream(), canLose: false), Pass(server.GetStream(), game.GetStream(), canLose: true));
        }
    }

    private async Tasks Pass(NetworkStream from, NetworkStream to, bool canLose)
    {
        var buffer = new byte[1 << 16];
        try
        {
            for (var count = 0; (count = await from.ReadAsync(buffer)) > 0;)
            {
                if (canLose && buffer[0] == Data && Interlocked.CompareExchange(ref _losses, 0, 1) == 1)
                    return;
                if (!canLose && Volatile.Read(ref _route) is { } route && buffer.AsSpan(0, count).IndexOf(route) >= 0)
                {
                    Volatile.Write(ref _route, null);
                    Volatile.Write(ref _losses, 1);
                }
                if (!canLose)
                {
                    lock (_sent)
                        _sent.Append(Encoding.Latin1.GetString(buffer, 0, count));
                }
                await to.WriteAsync(buffer.AsMemory(0, count));
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            // One of them has hung up.
        }
    }
}
