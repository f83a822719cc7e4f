namespace Duskroll.Players.Records;

/// The battle pack that the player's battles fill.
public sealed class BattlePack
{
    public string? id;
    public int level;
    public DateTime startedAt;
    public DateTime? fullAt;
    public int pointsAccumulated;
}
