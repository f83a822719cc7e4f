namespace Duskroll.Engine.Multiplayer;

/// Carries bytes between one end of a match and the other: one connection for a client, many for a server. All calls come
/// from the host's thread.
public interface INetworkTransport : IDisposable
{
    /// How many bytes an unreliable datagram may have on the way to its receiver.
    int LargestDatagram { get; }

    /// How long the other side may be silent before the connection counts as lost.
    TimeSpan DisconnectTimeout { get; set; }

    /// The port that it listens at.
    int Port { get; }

    /// The request tells the other side who asks.
    void Connect(string address, int port, ReadOnlySpan<byte> request);

    /// Port 0 takes a free one.
    void Listen(int port);

    /// Tells the listener what has happened since the last call.
    void Poll(INetworkListener listener);

    /// Has all that was sent go out now. Called at the end of each frame.
    void Flush();

    void Send(int connection, ReadOnlySpan<byte> datagram, int channel);

    void Disconnect(int connection);

    /// The time to the other side and back, in milliseconds.
    int PingOf(int connection);
}
