namespace Duskroll.Players.Records;

/// <summary>Prices and limits of the power-up shop.</summary>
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
