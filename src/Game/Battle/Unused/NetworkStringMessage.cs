/*
 * Sends a single string that may be null; Serialize and Deserialize must stay mirror images of
 * each other.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Unused;

public record struct NetworkStringMessage(string? Data) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer) => writer.Write(Data);

    public void Deserialize(NetworkReader reader) => Data = reader.ReadString();
}
