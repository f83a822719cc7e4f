namespace Duskroll.Players.Records;

/// The map of the battle that follows.
public sealed class ConnectingAfterBattle
{
    public UniqueId mapId;
}
