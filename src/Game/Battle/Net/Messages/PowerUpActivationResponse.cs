using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Whether the card of a deck slot was played.</summary>
public struct PowerUpActivationResponse : INetworkRecord
{
    public int Slot { get; set; }

    public bool Activated { get; set; }

    /// <summary>How long the card works, in seconds.</summary>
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
