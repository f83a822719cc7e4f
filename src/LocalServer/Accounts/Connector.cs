using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Server.Pomelo;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Keeps the connections of the account server. It knows the bytes, and nothing of accounts: what a client asks for goes to
/// a handler of its own.</summary>
public sealed class Connector : IDisposable
{
    /// <summary>In bytes, besides what each connection has for itself.</summary>
    private const long SharedMemory = 256 << 20;

    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(50);

    private readonly Func<ISession, IRequestHandler> _open;
    private readonly TimeProvider _time;
    private readonly X509Certificate2? _certificate;
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _end = new();
    private readonly MemoryBudget _memory = new(SharedMemory);
    private readonly LogLimit _log;
    private readonly HashSet<Session> _sessions = [];
    private readonly Task _accepting;

    /// <summary>Port 0 takes a free one. Other machines are served only with a certificate, and then everybody speaks TLS.</summary>
    public Connector(Func<ISession, IRequestHandler> open, TimeProvider time, int port = 0, X509Certificate2? certificate = null)
    {
        (_open, _time, _certificate, _log) = (open, time, certificate, new LogLimit(time));
        _listener = TcpPort.Listen(port, isOpen: certificate != null);
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _accepting = Task.Run(Accept);
    }

    public int Port { get; }

    /// <summary>Ends all connections, and returns when every handler has heard of it.</summary>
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
                var session = new Session(
                    new NetworkStream(socket, ownsSocket: true), address, _open, _time, _memory, _log, _certificate, here);
                lock (_sessions)
                    _sessions.Add(session);
                _ = session.Running.ContinueWith(_ => Forget(session), TaskScheduler.Default);
            }
            catch (Exception e)
            {
                socket?.Dispose();
                // Who hangs up at once keeps nobody else waiting.
                if (socket != null || _end.IsCancellationRequested)
                    continue;
                // The system has no line left, and needs a moment.
                _log.Write(Log.Level.Warning, $"Nobody can be let in: {e.Message}");
                await Task.Delay(_pause);
            }
        }
    }

    private void Forget(Session session)
    {
        lock (_sessions)
            _sessions.Remove(session);
    }
}
