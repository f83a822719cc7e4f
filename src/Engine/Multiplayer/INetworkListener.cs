namespace Duskroll.Engine.Multiplayer;

/// What a transport tells of its connections.
public interface INetworkListener
{
    void Connected(int connection);

    void Disconnected(int connection);

    void Failed(int connection, int errorCode);

    /// The datagram is valid during the call.
    void Received(int connection, ReadOnlyMemory<byte> datagram, int channel);
}
