/*
 * Carries a battle phrase over the network as a sender id and an enum value, which Serialize
 * writes and Deserialize reads back.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Social.Chat;

/// <summary>Predefined phrases that players send during a battle.</summary>
public partial class InGameChatController : Component
{
    public enum InGameChatMessageType
    {
        High = 0,
        Thank_You = 1,
        Help_Me = 2,
        Roger_That = 3,
        Focus = 4,
        Cover = 5,
        Good_Job = 6,
        Sorry = 7,
    }

    /// <summary>A phrase with its sender's player id.</summary>
    public record struct InGameChatMessage(short NetworkId, InGameChatMessageType MessageType) : INetworkRecord
    {
        public readonly void Serialize(NetworkWriter writer)
        {
            writer.Write(NetworkId);
            writer.WriteEnum(MessageType);
        }

        public void Deserialize(NetworkReader reader)
        {
            // Reads in the order in which Serialize writes, first the 16-bit id and then the
            // phrase, since no field names are written.
            NetworkId = reader.ReadInt16();
            MessageType = reader.ReadEnum<InGameChatMessageType>();
        }
    }
}
