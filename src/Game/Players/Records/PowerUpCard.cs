namespace Duskroll.Players.Records;

/// The configured part of one power-up card.
public sealed class PowerUpCard
{
    public string? name;
    public int tier;
    public string? rarity;
    public bool disabled;
}
