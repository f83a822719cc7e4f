using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Asks to join a match as a new player.</summary>
public class JoinMessage : INetworkRecord
{
    public UniqueId UserPublicId { get; set; }

    public virtual void Serialize(NetworkWriter writer) => writer.Write(UserPublicId);

    public virtual void Deserialize(NetworkReader reader) => UserPublicId = reader.ReadUniqueId();
}
