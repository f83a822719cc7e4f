/*
 * Runs the client's end of one connection as a state machine: start, handshaking, working, and
 * closed, which Close can set at any time. Start sends the handshake and starts the receiving; the
 * transporter then passes packages to ProcessMessage, which heeds most types only in the fitting
 * state. The server's answer brings what the message protocol needs and the heartbeat interval.
 * Exceptions while handling a package go back to the transporter, which reports them to the
 * client's Disconnect, as timeouts do. Network threads, timers and callers meet here, so the lock
 * orders the state changes.
 */
using System.Text;
using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>The client's side of the protocol: handshake, then requests, responses, pushes and heartbeats.</summary>
internal sealed class Protocol
{
    private const string Version = "0.3.0";
    private const string ClientType = "duskroll-net";
    private const int Accepted = 200;
    private const string DefaultReason = "kick";

    private static readonly TimeSpan _handshakeTimeout = TimeSpan.FromSeconds(15);

    private readonly System.Threading.Lock _lock = new();
    private readonly PomeloClient _pc;
    private readonly TimeProvider _time;
    private readonly Transporter _transporter;
    /// <summary>
    /// Replaced by the handshake before the state becomes working, and not used earlier.
    /// </summary>
    private MessageProtocol _messageProtocol = new();
    private HeartBeatService? _heartBeatService;
    private Action<JsonObject?>? _handshake;
    private System.Threading.ITimer? _handshakeTimer;
    /// <summary>
    /// Volatile, because most checks read it without the lock.
    /// </summary>
    private volatile ProtocolState _state = ProtocolState.start;

    public Protocol(PomeloClient pc, Stream stream, TimeProvider time)
    {
        (_pc, _time) = (pc, time);
        _transporter = new Transporter(stream, ProcessMessage, pc.Disconnect);
    }

    private enum ProtocolState { start = 1, handshaking = 2, working = 3, closed = 4 }

    /// <summary>Starts the handshake. The callback gets the server's answer, or null when the connection ends first.</summary>
    public void Start(JsonObject user, Action<JsonObject?> callback)
    {
        lock (_lock)
        {
            // Stored even when Close came first, so that the callback still gets its null below.
            _handshake = callback;
            if (_state == ProtocolState.start)
            {
                _state = ProtocolState.handshaking;
                _handshakeTimer = _time.CreateTimer(
                    _ => OnHandshakeTimeout(), null, _handshakeTimeout, System.Threading.Timeout.InfiniteTimeSpan);
            }
        }
        // Close may also run just after the lock is released. Then both call EndHandshake, and
        // only one of them finds the callback.
        if (_state == ProtocolState.closed)
        {
            EndHandshake(null);
            return;
        }
        // Nobody awaits the task: Receive reports its errors through Disconnect. The state is
        // already handshaking, so even a very quick answer is accepted.
        System.Threading.Tasks.Task.Run(_transporter.Receive);
        var request = new JsonObject
        {
            ["sys"] = new JsonObject { ["version"] = Version, ["type"] = ClientType }, ["user"] = Json.Write(user),
        };
        _transporter.Send(PackageProtocol.Encode(PackageType.PKG_HANDSHAKE, Encoding.UTF8.GetBytes(Json.Text(request))));
    }

    /// <summary>Drops messages that are sent before the handshake is over.</summary>
    public void Send(Message message)
    {
        if (_state == ProtocolState.working)
            _transporter.Send(PackageProtocol.Encode(PackageType.PKG_DATA, _messageProtocol.Encode(message)));
    }

    public void Pause(bool paused) => _heartBeatService?.Pause(paused);

    public void Close()
    {
        // Under the lock, so that a handshake ending at the same time either sees the closed state
        // or has already stored the heartbeat service that is disposed here.
        lock (_lock)
        {
            _state = ProtocolState.closed;
            _handshakeTimer?.Dispose();
            _heartBeatService?.Dispose();
        }
        _transporter.Close();
        EndHandshake(null);
    }

    internal void ProcessMessage(Package package)
    {
        switch (package.Type)
        {
            case PackageType.PKG_HANDSHAKE when _state == ProtocolState.handshaking:
                ProcessHandshakeData(ReadObject(package.Body));
                break;
            case PackageType.PKG_HEARTBEAT when _state == ProtocolState.working:
                _heartBeatService?.ResetTimeout();
                break;
            case PackageType.PKG_DATA when _state == ProtocolState.working:
                // Data proves that the server is alive just as a heartbeat does.
                _heartBeatService?.ResetTimeout();
                _pc.ProcessMessage(_messageProtocol.Decode(package.Body));
                break;
            // Valid in any state, so a server can also refuse the player during the handshake.
            case PackageType.PKG_KICK:
                _pc.Kick(KickReason(package.Body));
                break;
        }
    }

    private static JsonObject ReadObject(ReadOnlySpan<byte> body) =>
        Json.Parse(body) as JsonObject ?? throw new InvalidDataException("A package that should hold an object holds none");

    private static JsonObject KickReason(ReadOnlySpan<byte> body)
    {
        try
        {
            // An object without a reason is replaced as a whole by the default one.
            if (Json.Parse(body) is JsonObject told && told["reason"] != null)
                return told;
        }
        catch (System.Text.Json.JsonException)
        {
            // A kick without a readable reason is still a kick.
        }
        return new JsonObject { ["reason"] = DefaultReason };
    }

    private void ProcessHandshakeData(JsonObject reply)
    {
        if (reply["sys"] is not JsonObject sys || reply["code"] == null || Json.Read<int>(reply["code"]) != Accepted)
            throw new InvalidDataException("Handshake error! Please check your handshake config.");
        var protos = sys["protos"] as JsonObject;
        _messageProtocol = new MessageProtocol(sys["dict"] as JsonObject, protos?["client"] as JsonObject, protos?["server"] as JsonObject);
        // Without an interval, or with one below a second, there is no heartbeat service: no beats
        // are sent and silence isn't noticed.
        var interval = TimeSpan.FromSeconds(Json.Read<int>(sys["heartbeat"] ?? 0));
        lock (_lock)
        {
            // Close may have run while the answer was read; a service created now would never be
            // disposed.
            if (_state == ProtocolState.closed)
                return;
            if (interval >= TimeSpan.FromSeconds(1))
                _heartBeatService = new HeartBeatService(_time, interval, Beat, OnTimeout);
            // Set last, because Send relies on this state alone to know that the message protocol
            // is ready.
            _state = ProtocolState.working;
            _handshakeTimer?.Dispose();
        }
        // Queued before the callback runs, so that requests made in the callback follow it.
        _transporter.Send(PackageProtocol.Encode(PackageType.PKG_HANDSHAKE_ACK));
        // An answer without "user" gives an empty object, since null would look like a lost
        // connection.
        EndHandshake(reply.ContainsKey("user") ? reply["user"] as JsonObject : []);
    }

    private void Beat() => _transporter.Send(PackageProtocol.Encode(PackageType.PKG_HEARTBEAT));

    /// <summary>Called when a server accepts the connection but doesn't answer the handshake.</summary>
    private void OnHandshakeTimeout()
    {
        // The timer can fire just as the answer arrives; then the state has moved on and nothing
        // happens.
        if (_state == ProtocolState.handshaking)
            OnTimeout(_handshakeTimeout);
    }

    private void OnTimeout(TimeSpan silence) =>
        _pc.Disconnect(new TimeoutException($"The server has been silent for {silence.TotalSeconds:0} s"));

    /// <summary>
    /// The exchange takes the callback out in one step, so it runs at most once, whichever thread
    /// comes first.
    /// </summary>
    private void EndHandshake(JsonObject? user) => System.Threading.Interlocked.Exchange(ref _handshake, null)?.Invoke(user);
}
