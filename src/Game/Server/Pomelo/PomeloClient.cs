using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using System.Threading;

namespace Duskroll.Server.Pomelo;

/// <summary>One connection to the account server, from the first attempt to its end; for the next one another client is made. All
/// that it calls back comes from network threads.</summary>
public sealed class PomeloClient(TimeProvider time)
{
    private static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(15);

    private readonly System.Threading.Lock _lock = new();
    private readonly EventManager _eventManager = new();
    private readonly CancellationTokenSource _end = new();
    private Stream? _line;
    private Protocol? _protocol;
    private uint _reqId;

    /// <summary>The new state, and the server's reason when it is a kick.</summary>
    public event Action<NetWorkState, JsonObject?>? NetWorkStateChangedEvent;

    public NetWorkState netWorkState { get; private set; }

    public bool IsDisposed => _end.IsCancellationRequested;

    /// <summary>Opens the line. The callback gets the outcome: connected, or else why not. With TLS the check decides whether the
    /// server is the right one.</summary>
    public void initClient(
        string host, int port, bool useTls, RemoteCertificateValidationCallback? tlsValidateCertificate, Action<NetWorkState> callback)
    {
        Report(NetWorkState.CONNECTING);
        System.Threading.Tasks.Task.Run(async () =>
        {
            var state = await Open(host, port, useTls ? tlsValidateCertificate ?? (static (_, _, _, _) => false) : null);
            if (state == NetWorkState.CONNECTED)
                Report(state);
            else
                Dispose(state);
            callback(state);
        });
    }

    /// <summary>Introduces the user. The callback gets what the server tells about itself, or nothing when the connection ends
    /// first. False when there is no line.</summary>
    public bool connect(JsonObject user, Action<JsonObject?> handshakeCallback)
    {
        _protocol?.Start(user, handshakeCallback);
        return _protocol != null;
    }

    /// <summary>Whether a response is still to come.</summary>
    public bool IsWaiting => _eventManager.IsAnyWaiting;

    /// <summary>Sends a request. The callback gets the response, or nothing when the connection ends first.</summary>
    public void request(string route, JsonObject msg, Action<JsonObject?> action)
    {
        ThrowIfDisposed();
        while (!_eventManager.AddCallBack(++_reqId, action))
            Log.Warning($"Request {_reqId} still waits for its response");
        Send(new(MessageType.MSG_REQUEST, _reqId, route, msg));
    }

    [Unused]
    public void request(string route, Action<JsonObject?> action) => request(route, [], action);

    /// <summary>Sends what needs no response.</summary>
    [Unused]
    public void notify(string route, JsonObject msg)
    {
        ThrowIfDisposed();
        Send(new(MessageType.MSG_NOTIFY, 0, route, msg));
    }

    /// <summary>Has the action called for each push of this route.</summary>
    public void on(string eventName, Action<JsonObject?> action) => _eventManager.AddOnEvent(eventName, action);

    /// <summary>While the game is paused the server's silence doesn't count.</summary>
    public void Pause(bool paused) => _protocol?.Pause(paused);

    public void disconnect() => Dispose(NetWorkState.DISCONNECTED);

    internal void Disconnect(Exception reason)
    {
        if (!IsDisposed)
            Log.Info($"The connection to the account server ends: {reason.Message}");
        disconnect();
    }

    internal void Kick(JsonObject reason) => Dispose(NetWorkState.KICKED, reason);

    internal void ProcessMessage(Message message)
    {
        if (message.Type == MessageType.MSG_RESPONSE)
            _eventManager.InvokeCallBack(message.Id, message.Data);
        else if (message.Type == MessageType.MSG_PUSH)
            _eventManager.InvokeOnEvent(message.Route, message.Data);
        else
            throw new InvalidDataException("A server sends no requests");
    }

    /// <summary>Speaks over this line from now on.</summary>
    internal NetWorkState Use(Stream line)
    {
        lock (_lock)
        {
            if (!IsDisposed)
            {
                _line = line;
                _protocol = new Protocol(this, line, time);
                return NetWorkState.CONNECTED;
            }
        }
        line.Dispose();
        return NetWorkState.ERROR;
    }

    private static async System.Threading.Tasks.Task Connect(Socket socket, IPEndPoint server, CancellationToken limit)
    {
        try
        {
            await socket.ConnectAsync(server, limit);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private async System.Threading.Tasks.Task<NetWorkState> Open(string host, int port, RemoteCertificateValidationCallback? tls)
    {
        using var timeout = new CancellationTokenSource(_connectTimeout, time);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(timeout.Token, _end.Token);
        Stream? line = null;
        try
        {
            if (await Dns.GetHostAddressesAsync(host, limit.Token) is not [var address, ..])
                return NetWorkState.ERROR;
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await Connect(socket, new IPEndPoint(address, port), limit.Token);
            line = new NetworkStream(socket, ownsSocket: true);
            if (tls != null)
            {
                var secured = new SslStream(line, leaveInnerStreamOpen: false, tls);
                line = secured;
                await secured.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = host }, limit.Token);
            }
            return Use(line);
        }
        // On a network thread nobody else would catch it.
        catch (Exception e)
        {
            line?.Dispose();
            Log.Info($"The account server can't be reached: {e.Message}");
            return timeout.IsCancellationRequested || e is SocketException { SocketErrorCode: SocketError.TimedOut }
                ? NetWorkState.TIMEOUT
                : NetWorkState.ERROR;
        }
    }

    private void Send(Message message)
    {
        try
        {
            _protocol?.Send(message);
        }
        catch (Exception e) when (e is ArgumentException or InvalidDataException or InvalidCastException)
        {
            Log.Error($"The request {message.Route} can't be sent", e);
        }
    }

    private void ThrowIfDisposed()
    {
        if (!IsDisposed)
            return;
        Report(NetWorkState.DISCONNECTED);
        throw new ObjectDisposedException(nameof(PomeloClient), "client was already disposed!");
    }

    /// <summary>However many ends a connection finds at once, the first counts.</summary>
    private void Dispose(NetWorkState state, JsonObject? reason = null)
    {
        lock (_lock)
        {
            if (IsDisposed)
                return;
            _end.Cancel();
        }
        _protocol?.Close();
        _eventManager.Dispose();
        _line?.Dispose();
        Report(state, reason);
    }

    private void Report(NetWorkState state, JsonObject? data = null)
    {
        // A kick stays one, whatever is tried after it.
        if (netWorkState == NetWorkState.KICKED)
            return;
        netWorkState = state;
        NetWorkStateChangedEvent.Raise(state, data);
    }
}
