/*
 * Carries the user's public id, then the pack's id. Both have the same type, so swapping them on
 * one side would raise no error.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Requests a pack during a battle.</summary>
public record struct PackPurchase(UniqueId UserPublicId, UniqueId PackId) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(UserPublicId);
        writer.Write(PackId);
    }

    public void Deserialize(NetworkReader reader)
    {
        UserPublicId = reader.ReadUniqueId();
        PackId = reader.ReadUniqueId();
    }
}
