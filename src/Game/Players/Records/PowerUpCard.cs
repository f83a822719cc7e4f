namespace Duskroll.Players.Records;

/// <summary>Configuration of a power-up card.</summary>
public sealed class PowerUpCard
{
    public string? name;
    public int tier;
    public string? rarity;
    public bool disabled;
}
