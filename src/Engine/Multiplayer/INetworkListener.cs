namespace Duskroll.Engine.Multiplayer;

/// What a transport tells of its connections.
public interface INetworkListener
{
    /// Somebody wants to connect, and says this to be let in.
    bool Accepts(ReadOnlySpan<byte> request);

    /// What it said is empty at the end that asked.
    void Connected(int connection, ReadOnlyMemory<byte> request);

    void Disconnected(int connection);

    void Failed(int connection, int errorCode);

    /// The datagram is valid during the call.
    void Received(int connection, ReadOnlyMemory<byte> datagram, int channel);
}
