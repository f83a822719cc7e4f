namespace Duskroll.Engine.Multiplayer;

/// <summary>A connection to one client, or from a client to its server.</summary>
public sealed class NetworkConnection
{
    private readonly NetworkPeer _peer;
    private long _rateLimitState;
    private long _unreliableRateLimitState;

    internal NetworkConnection(NetworkPeer peer, int id) => (_peer, Id) = (peer, id);

    public int Id { get; }

    /// <summary>The data that the client sent with its connection request.</summary>
    public ReadOnlyMemory<byte> Request { get; internal init; }

    public bool IsConnected { get; internal set; } = true;

    /// <summary>True once the client has loaded the match.</summary>
    internal bool HasLoaded { get; set; }

    /// <summary>True once the client receives the match's objects.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>The object that the client controls.</summary>
    public NetworkObject? Player { get; internal set; }

    /// <summary>Round-trip time in milliseconds.</summary>
    public int Ping => IsConnected ? _peer.Transport.PingOf(Id) : 0;

    /// <summary>True after <see cref="Disconnect"/>: further messages are ignored.</summary>
    internal bool IsEnding { get; private set; }

    /// <summary>Number of malformed reliable messages received.</summary>
    internal int MalformedCount { get; set; }

    /// <summary>State of this connection's rate limit, for <see cref="TokenBucket.Take"/>.</summary>
    internal ref long RateLimitState => ref _rateLimitState;

    /// <summary>State of the rate limit for unreliable messages, which others can send with this client's address.</summary>
    internal ref long UnreliableRateLimitState => ref _unreliableRateLimitState;

    internal FragmentAssembler Fragments { get; } = new();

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
