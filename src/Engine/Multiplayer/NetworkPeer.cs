/*
 * Frames outgoing messages and routes incoming ones to the handlers registered by id. To send,
 * Begin starts a frame, the caller appends the payload, End fills in the length, and Send gives
 * the bytes to the transport, in pieces if an unreliable frame is too large. To receive, Poll lets
 * the transport call back through INetworkListener; Received passes a datagram to Read, which cuts
 * it into frames for Dispatch. Frames and readers are reused buffers, so a frame must be sent
 * before the next Begin.
 */
namespace Duskroll.Engine.Multiplayer;

/// <summary>Base of the client and server roles: frames and dispatches messages. A frame is a 16-bit payload length, a 16-bit message id
/// and the payload.</summary>
public abstract class NetworkPeer : INetworkListener, IDisposable
{
    private const int HeaderLength = 4;
    /// <summary>
    /// Split id (2 bytes), index (1) and count (1), which Send writes after the ordinary header of
    /// each fragment.
    /// </summary>
    private const int FragmentHeaderLength = 4;

    private readonly Dictionary<ushort, Action<NetworkMessage>> _handlers = [];
    private readonly Dictionary<int, NetworkConnection> _connections = [];
    private readonly NetworkWriter _frame = new(1024);
    private readonly NetworkWriter _fragment = new(1024);
    private readonly NetworkReader _datagram = new();
    private readonly NetworkReader _payload = new();
    private readonly LogLimit _log;
    private ushort _splitId;

    private protected NetworkPeer(NetworkManager manager, INetworkTransport transport) =>
        (Manager, Transport, _log) = (manager, transport, manager.Host.Get<LogLimit>());

    public Dictionary<int, NetworkConnection>.ValueCollection Connections => _connections.Values;

    /// <summary>Whether messages that contain infinity or NaN are rejected.</summary>
    public bool FiniteOnly
    {
        // Applies to the payload reader that handlers receive. A handler that wraps a slice in a
        // new NetworkReader must set FiniteOnly on that one itself.
        get => _payload.FiniteOnly;
        set => _payload.FiniteOnly = value;
    }

    internal INetworkTransport Transport { get; }

    private protected NetworkManager Manager { get; }

    /// <summary>True while an unreliable datagram is read: anybody can send one in a player's name, with a forged address.</summary>
    private protected bool MayBeForged { get; private set; }

    /// <summary>Sets the handler of a message id.</summary>
    public void Handle(ushort id, Action<NetworkMessage> handler) => _handlers[id] = handler;

    public virtual void Dispose()
    {
        // Iterates over a copy, because Lose removes entries from the dictionary. The transport is
        // disposed last, so it still exists while the OnDisconnected handlers run.
        foreach (var connection in _connections.Values.ToList())
            Lose(connection);
        Transport.Dispose();
        GC.SuppressFinalize(this);
    }

    bool INetworkListener.Accepts(ReadOnlySpan<byte> request) => Accepts(request);

    void INetworkListener.Connected(int connection, ReadOnlyMemory<byte> request)
    {
        // Stored before OnConnected runs, so that the handler already finds the connection in
        // Connections.
        var made = _connections[connection] = new NetworkConnection(this, connection) { Request = request };
        Guard("a new connection", () => OnConnected(made));
    }

    void INetworkListener.Disconnected(int connection)
    {
        if (_connections.TryGetValue(connection, out var lost))
            Lose(lost);
    }

    void INetworkListener.Failed(int connection, int errorCode)
    {
        // An attempt can fail before Connected was called. The substitute made then isn't stored,
        // and with IsConnected false, Send and Disconnect on it never reach the transport.
        var failed = _connections.GetValueOrDefault(connection) ?? new NetworkConnection(this, connection) { IsConnected = false };
        Guard("a failed connection", () => OnFailed(failed, errorCode));
    }

    void INetworkListener.Received(int connection, ReadOnlyMemory<byte> datagram, int channel)
    {
        // Must be set before Read, since the server's IsAllowed picks the rate limit by it and
        // ReportMalformed decides by it whether to count.
        MayBeForged = channel == Channels.Unreliable;
        if (_connections.TryGetValue(connection, out var from))
            Read(from, datagram, mayBeFragment: channel == Channels.Unreliable);
    }

    internal void Poll() => Transport.Poll(this);

    /// <summary>Sends changed object states.</summary>
    internal virtual void Update(double now) { }

    /// <summary>A frame without payload, valid until the next frame is built.</summary>
    internal ReadOnlySpan<byte> Frame(ushort id)
    {
        Begin(id);
        return End();
    }

    internal ReadOnlySpan<byte> Frame<T>(ushort id, T record) where T : INetworkRecord
    {
        Begin(id).Write(record);
        return End();
    }

    internal void Send(NetworkConnection to, ReadOnlySpan<byte> frame, int channel)
    {
        if (!to.IsConnected)
            return;
        if (channel != Channels.Unreliable || frame.Length <= Transport.MaxDatagramSize)
        {
            Transport.Send(to.Id, frame, channel);
            return;
        }
        // Networks drop datagrams that are larger than they can carry, so the frame is split.
        var length = Transport.MaxDatagramSize - HeaderLength - FragmentHeaderLength;
        // Division rounded up. With a MaxDatagramSize of 1200, length is 1192, so a frame of 3000
        // bytes gives 4191 / 1192 = 3 parts of 1192, 1192 and 616 bytes.
        var count = (frame.Length + length - 1) / length;
        _splitId++;
        for (var i = 0; i < count; i++)
        {
            var part = frame.Slice(i * length, Math.Min(length, frame.Length - (i * length)));
            // Each fragment is a complete frame, so Read parses it like any other; the 616-byte
            // part gets a payload length of 620. The split frame's own header travels as data in
            // the first part. This needs a second buffer, because the frame being split is usually
            // a view of _frame.
            _fragment.Clear();
            _fragment.Write((ushort)(part.Length + FragmentHeaderLength));
            _fragment.Write(LayerMessage.Fragment);
            _fragment.Write(_splitId);
            _fragment.Write((byte)i);
            _fragment.Write((byte)count);
            _fragment.Write(part);
            Transport.Send(to.Id, _fragment.Written, channel);
        }
    }

    private protected NetworkWriter Begin(ushort id)
    {
        _frame.Clear();
        // Placeholder for the length, which End overwrites once the payload is known.
        _frame.Write((ushort)0);
        _frame.Write(id);
        return _frame;
    }

    private protected ReadOnlySpan<byte> End()
    {
        var length = _frame.Length - HeaderLength;
        if (length > ushort.MaxValue)
            throw new InvalidOperationException($"A message of {length} bytes is too long");
        _frame.WriteAt(0, (ushort)length);
        return _frame.Written;
    }

    private protected virtual bool Accepts(ReadOnlySpan<byte> request) => false;

    private protected virtual void OnMalformedMessage(NetworkConnection connection, int count) { }

    /// <summary>Called for each message; returns false to ignore it and all that follow in its datagram.</summary>
    private protected virtual bool IsAllowed(NetworkConnection connection) => true;

    /// <summary>Disconnects a client that misbehaves.</summary>
    private protected void Kick(NetworkConnection connection, string reason)
    {
        // Disconnect sets IsEnding, which makes Read skip the rest of the current datagram. The
        // connection stays in the dictionary until Lose removes it.
        _log.Write(Log.Level.Warning, $"Kicking connection {connection.Id}: {reason}");
        connection.Disconnect();
    }

    private protected abstract void OnConnected(NetworkConnection connection);

    private protected abstract void OnDisconnected(NetworkConnection connection);

    private protected abstract void OnFailed(NetworkConnection connection, int errorCode);

    private void Lose(NetworkConnection connection)
    {
        // Removal and flags come before the callback: a handler that destroys the player object
        // causes an unspawn message to all ready clients, which must no longer include this one.
        _connections.Remove(connection.Id);
        connection.IsConnected = connection.IsReady = false;
        Guard("a lost connection", () => OnDisconnected(connection));
    }

    /// <summary>Logs exceptions, so that one failing handler doesn't stop the transport's other events.</summary>
    private static void Guard(string what, Action handle)
    {
        try
        {
            handle();
        }
        catch (Exception e)
        {
            Log.Error($"Error in the handler of {what}", e);
        }
    }

    /// <summary>Only unreliable messages are ever split. A reassembled message can't be a fragment again, which rules out endless
    /// recursion.</summary>
    private void Read(NetworkConnection from, ReadOnlyMemory<byte> datagram, bool mayBeFragment)
    {
        try
        {
            // Checked anew before each message, as the previous handler may have ended the
            // connection. A reassembled message passes here too, so one split into 3 fragments
            // asks IsAllowed 4 times.
            while (datagram.Length > 0 && from is { IsConnected: true, IsEnding: false } && IsAllowed(from))
            {
                _datagram.Reset(datagram);
                var length = _datagram.ReadUInt16();
                var id = _datagram.ReadUInt16();
                // The result is dropped; the call is a bounds check. A length beyond the datagram
                // throws InvalidDataException here, which is caught below, whereas Slice would
                // throw a type that isn't.
                _datagram.ReadBytes(length);
                // Dispatch may call this method again and reuse the reader, so the datagram is advanced first.
                var payload = datagram.Slice(HeaderLength, length);
                datagram = datagram[(HeaderLength + length)..];
                Dispatch(from, id, payload, mayBeFragment);
            }
        }
        catch (InvalidDataException e)
        {
            ReportMalformed(from, $"Connection {from.Id} sent a malformed frame: {e.Message}");
        }
    }

    private void ReportMalformed(NetworkConnection from, string text)
    {
        _log.Write(Log.Level.Warning, text);
        if (!MayBeForged)
            OnMalformedMessage(from, ++from.MalformedCount);
    }

    private void Dispatch(NetworkConnection from, ushort id, ReadOnlyMemory<byte> payload, bool mayBeFragment)
    {
        _payload.Reset(payload);
        try
        {
            // A fragment id on another channel, or inside a reassembled message, falls through to
            // the handler lookup.
            if (id == LayerMessage.Fragment && mayBeFragment)
            {
                // Null means that there is no whole message to read yet. The nested Read points
                // _payload at other data, so nothing here may read from it afterwards.
                if (from.Fragments.Add(_payload) is { } whole)
                    Read(from, whole, mayBeFragment: false);
            }
            else if (_handlers.TryGetValue(id, out var handler))
            {
                handler(new NetworkMessage(from, id, _payload));
            }
            else
            {
                ReportMalformed(from, $"No handler for message {id}");
            }
        }
        catch (InvalidDataException e)
        {
            // The frame's bounds were already verified, so Read continues with the next message,
            // unlike after a malformed frame, which ends the datagram.
            ReportMalformed(from, $"Message {id} of connection {from.Id} is malformed: {e.Message}");
        }
        catch (Exception e)
        {
            // Other exceptions aren't held against the sender: they are logged, but don't raise
            // MalformedCount.
            _log.Write(Log.Level.Error, $"Error in the handler of message {id}: {e}");
        }
    }
}
