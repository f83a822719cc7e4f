using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Requests to play the card in a deck slot. The authority knows the card from the slot; its id stays empty.</summary>
public struct PowerUpCardEvent : INetworkRecord
{
    public short WhoId { get; set; }

    public short PowerUpSlot { get; set; }

    public Vector3 Position { get; set; }

    public UniqueId PowerUpCardId { get; set; }

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(WhoId);
        writer.Write(PowerUpSlot);
        writer.Write(Position);
        writer.Write(PowerUpCardId);
    }

    public void Deserialize(NetworkReader reader)
    {
        WhoId = reader.ReadInt16();
        PowerUpSlot = reader.ReadInt16();
        Position = reader.ReadVector3();
        PowerUpCardId = reader.ReadUniqueId();
    }
}
