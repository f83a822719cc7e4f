/*
 * Reports which player collected which type of item, as a 16-bit id followed by the enum value,
 * read back in the same order.
 */
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A tank collected an item.</summary>
public record struct PowerUpEvent(short WhoId, ItemType Type) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(WhoId);
        writer.WriteEnum(Type);
    }

    public void Deserialize(NetworkReader reader)
    {
        WhoId = reader.ReadInt16();
        Type = reader.ReadEnum<ItemType>();
    }
}
