using Duskroll.Data;

namespace Duskroll.Crates;

[RecordFolder("power-up-shop")]
public sealed class PowerUpShopData : DataRecord, IOverridable
{
    private Tunable<int> _priceMultiplier;
    private Tunable<float?> _tankTierPriceMultiplier;
    private Tunable<List<Item>> _items = new([]);

    /// <summary>Factor by which each purchase of a card raises its next price.</summary>
    public int PriceMultiplier
    {
        get => _priceMultiplier.Value;
        set => _priceMultiplier.Value = value;
    }

    /// <summary>Prices are multiplied by this factor and by the tier of the player's best tank. Null or 0 for prices that don't depend on
    /// the tier.</summary>
    public float? TankTierPriceMultiplier
    {
        get => _tankTierPriceMultiplier.Value;
        set => _tankTierPriceMultiplier.Value = value;
    }

    public List<Item> Items
    {
        get => _items.Value;
        set => _items.Value = value;
    }

    public Item FindByRarity(string rarity) => Items.Find(item => item.rarity == rarity);

    /// <summary>Price of a card after a number of purchases. Clamped against overflow.</summary>
    public int GetPrice(string rarity, int timesBought, int? tankTier)
    {
        var price = FindByRarity(rarity).basePrice * Math.Floor(Math.Pow(PriceMultiplier, timesBought));
        if (TankTierPriceMultiplier is > 0 and var multiplier && tankTier is { } tier)
            price = Math.Round(multiplier * tier * price);
        return (int)Math.Min(price, int.MaxValue);
    }

    public struct Item
    {
        public string rarity;
        public int basePrice, buyLimitation;
    }
}
