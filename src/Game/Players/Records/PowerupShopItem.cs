namespace Duskroll.Players.Records;

/// <summary>A card on offer in the power-up shop.</summary>
public sealed class PowerupShopItem
{
    public UniqueId id;
    public int timesBought;
    public string? name;
    public int tier;
    public string? rarity;
}
