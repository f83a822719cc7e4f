namespace Duskroll.Engine.Multiplayer;

/// The way to one client, or from a client to its server.
public sealed class NetworkConnection
{
    private readonly NetworkPeer _peer;

    internal NetworkConnection(NetworkPeer peer, int id) => (_peer, Id) = (peer, id);

    public int Id { get; }

    /// What a client said to be let in.
    public ReadOnlyMemory<byte> Request { get; internal init; }

    public bool IsConnected { get; internal set; } = true;

    /// The client has loaded what the match needs, and is told of its objects.
    public bool IsReady { get; internal set; }

    /// The object that the client steers.
    public NetworkObject? Player { get; internal set; }

    /// The time to the other side and back, in milliseconds.
    public int Ping => IsConnected ? _peer.Transport.PingOf(Id) : 0;

    /// How many messages have come that could not be read.
    internal int Damaged { get; set; }

    internal PieceJoiner Pieces { get; } = new();

    public void Send(ushort id, int channel = Channels.Reliable) => _peer.Send(this, _peer.Frame(id), channel);

    public void Send<T>(ushort id, T record, int channel = Channels.Reliable) where T : INetworkRecord =>
        _peer.Send(this, _peer.Frame(id, record), channel);

    public void Disconnect()
    {
        if (IsConnected)
            _peer.Transport.Disconnect(Id);
    }
}
