namespace Duskroll.Engine.Multiplayer;

/// <summary>A received message. <see cref="Reader"/> is only valid while its handler runs.</summary>
public readonly record struct NetworkMessage(NetworkConnection Connection, ushort Id, NetworkReader Reader)
{
    public T Read<T>() where T : INetworkRecord, new() => Reader.Read<T>();
}
