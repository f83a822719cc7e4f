using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Whether a player who wanted back into the battle at once comes, and what he has paid for it.</summary>
public record struct RespawnResponse(bool Granted, int Price) : INetworkRecord
{
    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(Granted);
        writer.Write(Price);
    }

    public void Deserialize(NetworkReader reader)
    {
        Granted = reader.ReadBool();
        Price = reader.ReadInt32();
    }
}
