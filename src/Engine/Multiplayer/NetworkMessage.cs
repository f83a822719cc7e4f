namespace Duskroll.Engine.Multiplayer;

/// <summary>A message that has arrived; its reader is valid during the handler's call.</summary>
public readonly record struct NetworkMessage(NetworkConnection Connection, ushort Id, NetworkReader Reader)
{
    public T Read<T>() where T : INetworkRecord, new() => Reader.Read<T>();
}
