using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Asks to take up again a running match.</summary>
public sealed class RejoinMessage : JoinMessage
{
    public UniqueId BattleId { get; set; }

    /// <summary>What the last successful join answered.</summary>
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
