/*
 * Tells whether the card in a slot was activated and how long its effect lasts. Serialize writes
 * the three fields whatever the outcome, so Time is sent even when Activated is false.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Answer to playing a card.</summary>
public struct PowerUpActivationResponse : INetworkRecord
{
    public int Slot { get; set; }

    public bool Activated { get; set; }

    /// <summary>Duration of the card's effect in seconds.</summary>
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
