namespace Duskroll.Players.Records;

/// <summary>The map of the next battle.</summary>
public sealed class ConnectingAfterBattle
{
    public UniqueId mapId;
}
