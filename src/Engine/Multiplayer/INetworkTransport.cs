namespace Duskroll.Engine.Multiplayer;

/// <summary>Sends and receives datagrams: over one connection on a client, over many on a server. Not thread-safe: call it on the host's
/// thread.</summary>
public interface INetworkTransport : IDisposable
{
    /// <summary>Maximum size of an unreliable datagram, in bytes.</summary>
    int MaxDatagramSize { get; }

    /// <summary>How long the peer may be silent before the connection counts as lost.</summary>
    TimeSpan DisconnectTimeout { get; set; }

    /// <summary>The local port.</summary>
    int Port { get; }

    /// <summary>Connects; the server sees <paramref name="request"/> before it accepts.</summary>
    void Connect(string address, int port, ReadOnlySpan<byte> request);

    /// <summary>Listens on a port; 0 picks a free one.</summary>
    void Listen(int port);

    /// <summary>Raises all events that have arrived since the last call.</summary>
    void Poll(INetworkListener listener);

    /// <summary>Sends all queued datagrams. Called at the end of each frame.</summary>
    void Flush();

    void Send(int connection, ReadOnlySpan<byte> datagram, int channel);

    void Disconnect(int connection);

    /// <summary>Number of reliable datagrams that the peer hasn't acknowledged yet.</summary>
    int UnacknowledgedOf(int connection);

    /// <summary>Round-trip time in milliseconds.</summary>
    int PingOf(int connection);
}
