using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using System.Threading;

namespace Duskroll.Server.Pomelo;

/// <summary>One connection to the account server. It can't be reopened: each attempt needs a new client. Callbacks and events run on
/// network threads.</summary>
public sealed class PomeloClient(TimeProvider time)
{
    private static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(15);

    private readonly System.Threading.Lock _lock = new();
    private readonly EventManager _eventManager = new();
    private readonly CancellationTokenSource _end = new();
    private Stream? _line;
    private Protocol? _protocol;
    private uint _reqId;

    /// <summary>Raised with the new state, and with the server's reason when it kicked the client.</summary>
    public event Action<NetWorkState, JsonObject?>? NetWorkStateChangedEvent;

    public NetWorkState netWorkState { get; private set; }

    /// <summary>Address at which the server was reached; null before that.</summary>
    public IPAddress? ServerAddress { get; private set; }

    public bool IsDisposed => _end.IsCancellationRequested;

    /// <summary>Opens the connection and calls back with the outcome. <paramref name="tlsValidateCertificate"/> checks the server's
    /// certificate; with TLS, null rejects any.</summary>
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

    /// <summary>Starts the handshake. The callback gets the server's answer, or null when the connection ends first. Returns false when
    /// there is no connection.</summary>
    public bool connect(JsonObject user, Action<JsonObject?> handshakeCallback)
    {
        _protocol?.Start(user, handshakeCallback);
        return _protocol != null;
    }

    /// <summary>True while a request waits for its response.</summary>
    public bool IsWaiting => _eventManager.IsAnyWaiting;

    /// <summary>Sends a request. The callback gets the response, or null when the connection ends first.</summary>
    public void request(string route, JsonObject msg, Action<JsonObject?> action)
    {
        ThrowIfDisposed();
        while (!_eventManager.AddCallBack(++_reqId, action))
            Log.Warning($"Request {_reqId} still waits for its response");
        Send(new(MessageType.MSG_REQUEST, _reqId, route, msg));
    }

    [Unused]
    public void request(string route, Action<JsonObject?> action) => request(route, [], action);

    /// <summary>Sends a message that has no response.</summary>
    [Unused]
    public void notify(string route, JsonObject msg)
    {
        ThrowIfDisposed();
        Send(new(MessageType.MSG_NOTIFY, 0, route, msg));
    }

    /// <summary>Calls the action for each push of a route.</summary>
    public void on(string eventName, Action<JsonObject?> action) => _eventManager.AddOnEvent(eventName, action);

    /// <summary>The server's silence isn't a timeout while the game is paused.</summary>
    public void Pause(bool paused) => _protocol?.Pause(paused);

    public void disconnect() => Dispose(NetWorkState.DISCONNECTED);

    internal void Disconnect(Exception reason)
    {
        if (!IsDisposed)
            Log.Info($"The connection to the account server ended: {reason.Message}");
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

    /// <summary>Starts the protocol on an open stream.</summary>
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
            // IPv4 first: the servers listen there, while many names, like localhost, have an IPv6 address, too.
            if ((await Dns.GetHostAddressesAsync(host, limit.Token)).MinBy(static known => known.AddressFamily) is not { } address)
                return NetWorkState.ERROR;
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await Connect(socket, new IPEndPoint(address, port), limit.Token);
            line = new NetworkStream(socket, ownsSocket: true);
            ServerAddress = address;
            if (tls != null)
            {
                var secured = new SslStream(line, leaveInnerStreamOpen: false, tls);
                line = secured;
                await secured.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = host }, limit.Token);
            }
            return Use(line);
        }
        // Nothing else would catch an exception on this thread.
        catch (Exception e)
        {
            line?.Dispose();
            Log.Info($"Connecting to the account server failed: {e.Message}");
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
            Log.Error($"Sending the request {message.Route} failed", e);
        }
    }

    private void ThrowIfDisposed()
    {
        if (!IsDisposed)
            return;
        Report(NetWorkState.DISCONNECTED);
        throw new ObjectDisposedException(nameof(PomeloClient), "client was already disposed!");
    }

    /// <summary>Only the first reason to close the connection counts.</summary>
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
        // A kick is final: later states don't replace it.
        if (netWorkState == NetWorkState.KICKED)
            return;
        netWorkState = state;
        NetWorkStateChangedEvent.Raise(state, data);
    }
}
