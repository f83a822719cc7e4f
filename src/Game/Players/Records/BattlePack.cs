namespace Duskroll.Players.Records;

/// <summary>The battle pack that the player's battles fill.</summary>
public sealed class BattlePack
{
    public string? id;
    public int level;
    public DateTime startedAt;
    public DateTime? fullAt;
    public int pointsAccumulated;
}
