namespace Duskroll.Engine.Multiplayer;

/// <summary>Receives the events of a transport.</summary>
public interface INetworkListener
{
    /// <summary>Decides whether a client may connect, by the request data that it sent.</summary>
    bool Accepts(ReadOnlySpan<byte> request);

    /// <summary>On a client, <paramref name="request"/> is empty.</summary>
    void Connected(int connection, ReadOnlyMemory<byte> request);

    void Disconnected(int connection);

    void Failed(int connection, int errorCode);

    /// <summary>The datagram is only valid during the call.</summary>
    void Received(int connection, ReadOnlyMemory<byte> datagram, int channel);
}
