/*
 * Answers a pack purchase with a success flag, then the pack's id, which is sent even when
 * Purchased is false.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

public record struct PackPurchaseResponse(bool Purchased, UniqueId PackId) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(Purchased);
        writer.Write(PackId);
    }

    public void Deserialize(NetworkReader reader)
    {
        Purchased = reader.ReadBool();
        PackId = reader.ReadUniqueId();
    }
}
