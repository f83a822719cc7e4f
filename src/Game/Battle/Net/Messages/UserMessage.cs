using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A message that holds only the player id of the tank it is about.</summary>
public record struct UserMessage(short UserId) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer) => writer.Write(UserId);

    public void Deserialize(NetworkReader reader) => UserId = reader.ReadInt16();
}
