using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Server.Pomelo;

namespace Duskroll.LocalServer.Accounts;

/// <summary>TCP listener of the account server: creates a request handler for each connection. Knows the protocol, but nothing of
/// accounts.</summary>
public sealed class Connector : IDisposable
{
    /// <summary>Memory for requests that all connections share, in bytes, beyond what each has for itself.</summary>
    private const long SharedMemory = 256 << 20;

    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(50);

    private readonly Func<ISession, IRequestHandler> _open;
    private readonly TimeProvider _time;
    private readonly X509Certificate2? _certificate;
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _end = new();
    private readonly MemoryBudget _memory = new(SharedMemory);
    private readonly ConnectionLimiter _limiter;
    private readonly LogLimit _log;

    /// <summary>Limit of its own: a game whose server.cer is wrong tries again every few seconds.</summary>
    private readonly LogLimit _rejections;
    private readonly HashSet<Session> _sessions = [];
    private readonly Task _accepting;

    /// <summary>Port 0 picks a free one. With a certificate other machines can connect, too, and all connections use TLS.</summary>
    public Connector(Func<ISession, IRequestHandler> open, TimeProvider time, int port = 0, X509Certificate2? certificate = null)
    {
        (_open, _time, _certificate, _log, _limiter) = (open, time, certificate, new LogLimit(time), new ConnectionLimiter(time));
        _rejections = new LogLimit(time, atOnce: 1, secondsEach: 600);
        _listener = TcpPort.Listen(port, isOpen: certificate != null);
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _accepting = Task.Run(Accept);
    }

    public int Port { get; }

    /// <summary>Closes all connections, and returns when every handler has ended.</summary>
    public void Dispose()
    {
        _end.Cancel();
        _listener.Dispose();
        _accepting.GetAwaiter().GetResult();
        Session[] open;
        lock (_sessions)
            open = [.. _sessions];
        foreach (var session in open)
            session.Dispose();
        Task.WaitAll(open.Select(s => s.Running));
    }

    private async Task Accept()
    {
        while (!_end.IsCancellationRequested)
        {
            Socket? socket = null;
            try
            {
                socket = await _listener.AcceptSocketAsync(_end.Token);
                socket.NoDelay = true;
                var (address, here) = (((IPEndPoint)socket.RemoteEndPoint!).Address, ((IPEndPoint)socket.LocalEndPoint!).Address);
                if (!_limiter.TryEnter(address))
                {
                    socket.Dispose();
                    _log.Write(Log.Level.Warning, $"{address} opens too many connections; the newest is closed");
                    continue;
                }
                var session = new Session(
                    new NetworkStream(socket, ownsSocket: true), address, _open, _time, _memory, _log, _certificate, here);
                lock (_sessions)
                    _sessions.Add(session);
                _ = session.Running.ContinueWith(_ => Forget(session), TaskScheduler.Default);
            }
            catch (Exception e)
            {
                socket?.Dispose();
                // A client that disconnects at once doesn't delay the next.
                if (socket != null || _end.IsCancellationRequested)
                    continue;
                // The system is out of sockets, and needs a moment.
                _log.Write(Log.Level.Warning, $"Accepting a connection failed: {e.Message}");
                await Task.Delay(_pause);
            }
        }
    }

    private void Forget(Session session)
    {
        _limiter.Leave(session.Address);
        if (session.IsRejected)
        {
            _rejections.Write(
                Log.Level.Warning,
                $"{session.Address} hung up at this server's certificate. "
                + $"A game that does needs the current {ServerCertificate.PublicFile}");
        }
        lock (_sessions)
            _sessions.Remove(session);
    }
}
