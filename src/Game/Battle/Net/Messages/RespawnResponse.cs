using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Answer to the request for an instant respawn, with the gold paid.</summary>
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
