/*
 * Carries only the player's public id; a subclass that adds fields must read them in the order
 * written.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Requests to join a match.</summary>
public class JoinMessage : INetworkRecord
{
    public UniqueId UserPublicId { get; set; }

    public virtual void Serialize(NetworkWriter writer) => writer.Write(UserPublicId);

    public virtual void Deserialize(NetworkReader reader) => UserPublicId = reader.ReadUniqueId();
}
