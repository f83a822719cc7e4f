namespace Duskroll.Engine.Multiplayer;

/// <summary>Carries bytes between one end of a match and the other: one connection for a client, many for a server. All calls come
/// from the host's thread.</summary>
public interface INetworkTransport : IDisposable
{
    /// <summary>How many bytes an unreliable datagram may have on the way to its receiver.</summary>
    int LargestDatagram { get; }

    /// <summary>How long the other side may be silent before the connection counts as lost.</summary>
    TimeSpan DisconnectTimeout { get; set; }

    /// <summary>The port that it listens at.</summary>
    int Port { get; }

    /// <summary>The request tells the other side who asks.</summary>
    void Connect(string address, int port, ReadOnlySpan<byte> request);

    /// <summary>Port 0 takes a free one.</summary>
    void Listen(int port);

    /// <summary>Tells the listener what has happened since the last call.</summary>
    void Poll(INetworkListener listener);

    /// <summary>Has all that was sent go out now. Called at the end of each frame.</summary>
    void Flush();

    void Send(int connection, ReadOnlySpan<byte> datagram, int channel);

    void Disconnect(int connection);

    /// <summary>How many reliable datagrams wait here until the other side has fetched those before them.</summary>
    int WaitingFor(int connection);

    /// <summary>The time to the other side and back, in milliseconds.</summary>
    int PingOf(int connection);
}
