using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// Asks to take up again a running match.
public sealed class RejoinMessage : JoinMessage
{
    public UniqueId BattleId { get; set; }

    /// What the last successful join answered.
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
