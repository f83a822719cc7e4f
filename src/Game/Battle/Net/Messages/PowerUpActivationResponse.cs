using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// Whether the card of a deck slot was played.
public struct PowerUpActivationResponse : INetworkRecord
{
    public int Slot { get; set; }

    public bool Activated { get; set; }

    /// How long the card works, in seconds.
    public float Time { get; set; }

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(Slot);
        writer.Write(Activated);
        writer.Write(Time);
    }

    public void Deserialize(NetworkReader reader)
    {
        Slot = reader.ReadInt32();
        Activated = reader.ReadBool();
        Time = reader.ReadFloat();
    }
}
