namespace Duskroll.Engine.Multiplayer;

/// <summary>What a transport tells of its connections.</summary>
public interface INetworkListener
{
    /// <summary>Somebody wants to connect, and says this to be let in.</summary>
    bool Accepts(ReadOnlySpan<byte> request);

    /// <summary>What it said is empty at the end that asked.</summary>
    void Connected(int connection, ReadOnlyMemory<byte> request);

    void Disconnected(int connection);

    void Failed(int connection, int errorCode);

    /// <summary>The datagram is valid during the call.</summary>
    void Received(int connection, ReadOnlyMemory<byte> datagram, int channel);
}
