namespace Duskroll.Players.Records;

/// <summary>The map of the battle that follows.</summary>
public sealed class ConnectingAfterBattle
{
    public UniqueId mapId;
}
