namespace Duskroll.Players.Records;

/// <summary>The crate that the player fills with battles.</summary>
public sealed class BattlePack
{
    public string? id;
    public int level;
    public DateTime startedAt;
    public DateTime? fullAt;
    public int pointsAccumulated;
}
