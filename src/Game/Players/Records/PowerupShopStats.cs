namespace Duskroll.Players.Records;

/// Prices and limits of the power-up shop.
public sealed class PowerupShopStats
{
    public int priceMultiplier;
    public Dictionary<string, Item>? info;
    public float? tankTierPriceMultiplier;

    public sealed class Item
    {
        public int basePrice, buyLimitation;
    }
}
