/*
 * Wraps one nullable string as a network record, with the string as its only field.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

public record struct NetworkStringMessage(string? Data) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer) => writer.Write(Data);

    public void Deserialize(NetworkReader reader) => Data = reader.ReadString();
}
