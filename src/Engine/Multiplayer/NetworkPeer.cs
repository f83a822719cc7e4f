namespace Duskroll.Engine.Multiplayer;

/// <summary>One end of a match: sends and receives messages, each a frame of a 16-bit length, a 16-bit id and its payload.</summary>
public abstract class NetworkPeer : INetworkListener, IDisposable
{
    private const int HeaderLength = 4;
    private const int PieceHeaderLength = 4;

    private readonly Dictionary<ushort, Action<NetworkMessage>> _handlers = [];
    private readonly Dictionary<int, NetworkConnection> _connections = [];
    private readonly NetworkWriter _frame = new(1024);
    private readonly NetworkWriter _piece = new(1024);
    private readonly NetworkReader _datagram = new();
    private readonly NetworkReader _payload = new();
    private readonly LogLimit _log;
    private ushort _split;

    private protected NetworkPeer(NetworkManager manager, INetworkTransport transport) =>
        (Manager, Transport, _log) = (manager, transport, manager.Host.Get<LogLimit>());

    public Dictionary<int, NetworkConnection>.ValueCollection Connections => _connections.Values;

    /// <summary>Whether messages with infinities and not-a-numbers are refused.</summary>
    public bool FiniteOnly
    {
        get => _payload.FiniteOnly;
        set => _payload.FiniteOnly = value;
    }

    internal INetworkTransport Transport { get; }

    private protected NetworkManager Manager { get; }

    /// <summary>Sets what is called for the messages of this id.</summary>
    public void Handle(ushort id, Action<NetworkMessage> handler) => _handlers[id] = handler;

    public virtual void Dispose()
    {
        foreach (var connection in _connections.Values.ToList())
            Lose(connection);
        Transport.Dispose();
        GC.SuppressFinalize(this);
    }

    bool INetworkListener.Accepts(ReadOnlySpan<byte> request) => Accepts(request);

    void INetworkListener.Connected(int connection, ReadOnlyMemory<byte> request)
    {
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
        var failed = _connections.GetValueOrDefault(connection) ?? new NetworkConnection(this, connection) { IsConnected = false };
        Guard("a failed connection", () => OnFailed(failed, errorCode));
    }

    void INetworkListener.Received(int connection, ReadOnlyMemory<byte> datagram, int channel)
    {
        if (_connections.TryGetValue(connection, out var from))
            Read(from, datagram, mayBePiece: channel == Channels.Unreliable);
    }

    internal void Poll() => Transport.Poll(this);

    /// <summary>Sends what has changed.</summary>
    internal virtual void Update(double now) { }

    /// <summary>A frame without payload. It is valid until the next one is made.</summary>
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
        if (channel != Channels.Unreliable || frame.Length <= Transport.LargestDatagram)
        {
            Transport.Send(to.Id, frame, channel);
            return;
        }
        // The path drops a datagram that is too large for it.
        var length = Transport.LargestDatagram - HeaderLength - PieceHeaderLength;
        var count = (frame.Length + length - 1) / length;
        _split++;
        for (var i = 0; i < count; i++)
        {
            var part = frame.Slice(i * length, Math.Min(length, frame.Length - (i * length)));
            _piece.Clear();
            _piece.Write((ushort)(part.Length + PieceHeaderLength));
            _piece.Write(LayerMessage.Piece);
            _piece.Write(_split);
            _piece.Write((byte)i);
            _piece.Write((byte)count);
            _piece.Write(part);
            Transport.Send(to.Id, _piece.Written, channel);
        }
    }

    private protected NetworkWriter Begin(ushort id)
    {
        _frame.Clear();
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

    private protected virtual void OnDamaged(NetworkConnection connection, int count) { }

    /// <summary>Another message has come. Answers whether it is to be heard.</summary>
    private protected virtual bool Hears(NetworkConnection connection) => true;

    /// <summary>Ends the connection of somebody whose game would not do that.</summary>
    private protected void CutOff(NetworkConnection connection, string reason)
    {
        _log.Write(Log.Level.Warning, $"Connection {connection.Id} is cut off: {reason}");
        connection.Disconnect();
    }

    private protected abstract void OnConnected(NetworkConnection connection);

    private protected abstract void OnDisconnected(NetworkConnection connection);

    private protected abstract void OnFailed(NetworkConnection connection, int errorCode);

    private void Lose(NetworkConnection connection)
    {
        _connections.Remove(connection.Id);
        connection.IsConnected = connection.IsReady = false;
        Guard("a lost connection", () => OnDisconnected(connection));
    }

    /// <summary>One failing handler does not keep the transport from telling the rest.</summary>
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

    /// <summary>Only what travels unreliably is ever split, and what was joined is no piece again: that could go on without end.</summary>
    private void Read(NetworkConnection from, ReadOnlyMemory<byte> datagram, bool mayBePiece)
    {
        try
        {
            while (datagram.Length > 0 && from is { IsConnected: true, IsEnding: false } && Hears(from))
            {
                _datagram.Reset(datagram);
                var length = _datagram.ReadUInt16();
                var id = _datagram.ReadUInt16();
                _datagram.ReadBytes(length);
                // A message in pieces comes back here when it is whole.
                var payload = datagram.Slice(HeaderLength, length);
                datagram = datagram[(HeaderLength + length)..];
                Dispatch(from, id, payload, mayBePiece);
            }
        }
        catch (InvalidDataException e)
        {
            Refuse(from, $"Connection {from.Id} sent what is no message: {e.Message}");
        }
    }

    private void Refuse(NetworkConnection from, string text)
    {
        _log.Write(Log.Level.Warning, text);
        OnDamaged(from, ++from.Damaged);
    }

    private void Dispatch(NetworkConnection from, ushort id, ReadOnlyMemory<byte> payload, bool mayBePiece)
    {
        _payload.Reset(payload);
        try
        {
            if (id == LayerMessage.Piece && mayBePiece)
            {
                if (from.Pieces.Add(_payload) is { } whole)
                    Read(from, whole, mayBePiece: false);
            }
            else if (_handlers.TryGetValue(id, out var handler))
            {
                handler(new NetworkMessage(from, id, _payload));
            }
            else
            {
                Refuse(from, $"Nobody handles message {id}");
            }
        }
        catch (InvalidDataException e)
        {
            Refuse(from, $"Message {id} of connection {from.Id} is damaged: {e.Message}");
        }
        catch (Exception e)
        {
            _log.Write(Log.Level.Error, $"Error in the handler of message {id}: {e}");
        }
    }
}
