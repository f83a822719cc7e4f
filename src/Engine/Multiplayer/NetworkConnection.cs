namespace Duskroll.Engine.Multiplayer;

/// <summary>The way to one client, or from a client to its server.</summary>
public sealed class NetworkConnection
{
    private readonly NetworkPeer _peer;
    private long _rested;

    internal NetworkConnection(NetworkPeer peer, int id) => (_peer, Id) = (peer, id);

    public int Id { get; }

    /// <summary>What a client said to be let in.</summary>
    public ReadOnlyMemory<byte> Request { get; internal init; }

    public bool IsConnected { get; internal set; } = true;

    /// <summary>The client has loaded what the match needs.</summary>
    internal bool HasLoaded { get; set; }

    /// <summary>It has, and is told of the match's objects.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>The object that the client steers.</summary>
    public NetworkObject? Player { get; internal set; }

    /// <summary>The time to the other side and back, in milliseconds.</summary>
    public int Ping => IsConnected ? _peer.Transport.PingOf(Id) : 0;

    /// <summary>It was ended from this side: what still comes isn't heard.</summary>
    internal bool IsEnding { get; private set; }

    /// <summary>How many messages have come that could not be read.</summary>
    internal int Damaged { get; set; }

    /// <summary>When as much may come at once as ever.</summary>
    internal ref long Rested => ref _rested;

    internal PieceJoiner Pieces { get; } = new();

    public void Send(ushort id, int channel = Channels.Reliable) => _peer.Send(this, _peer.Frame(id), channel);

    public void Send<T>(ushort id, T record, int channel = Channels.Reliable) where T : INetworkRecord =>
        _peer.Send(this, _peer.Frame(id, record), channel);

    public void Disconnect()
    {
        IsEnding = true;
        if (IsConnected)
            _peer.Transport.Disconnect(Id);
    }
}
