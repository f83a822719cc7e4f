namespace Duskroll.Players.Records;

/// A card on offer in the power-up shop.
public sealed class PowerupShopItem
{
    public UniqueId id;
    public int timesBought;
    public string? name;
    public int tier;
    public string? rarity;
}
