/*
 * Wraps one UniqueId as a network record, with the id as its only field.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

public record struct NetworkUniqueIdMessage(UniqueId Data) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer) => writer.Write(Data);

    public void Deserialize(NetworkReader reader) => Data = reader.ReadUniqueId();
}
