namespace Duskroll.Players.Records;

/// <summary>The configured part of one power-up card.</summary>
public sealed class PowerUpCard
{
    public string? name;
    public int tier;
    public string? rarity;
    public bool disabled;
}
