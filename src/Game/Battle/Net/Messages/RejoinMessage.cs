using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Requests to rejoin a match after a lost connection.</summary>
public sealed class RejoinMessage : JoinMessage
{
    public UniqueId BattleId { get; set; }

    /// <summary>Token from the last successful join.</summary>
    public string Token { get; set; } = "";

    public override void Serialize(NetworkWriter writer)
    {
        base.Serialize(writer);
        writer.Write(BattleId);
        writer.Write(Token);
    }

    public override void Deserialize(NetworkReader reader)
    {
        base.Deserialize(reader);
        BattleId = reader.ReadUniqueId();
        Token = reader.ReadString();
    }
}
