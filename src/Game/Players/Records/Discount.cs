using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players.Records;

/// <summary>A fraction off the price of whatever passes the filter.</summary>
public sealed class Discount
{
    public float value;
    public Filter filter = new();

    public Store.SimpleDiscount ToStoreDiscount() => new(
        value,
        [
            buyable => Matches(
                TypeOf(buyable), (buyable as IUniquelyIdentified)?.UniqueId, (buyable as PowerUpCardData.Item)?.Data.CardRarity),
        ]);

    /// <summary>Whether it passes the filter. The account server knows what it sells by this type and its id.</summary>
    public bool Matches(string? type, UniqueId? itemId, PowerUpCardData.Rarity? rarity = null) =>
        (filter.type == null || filter.type == type) && (filter.itemId == null || filter.itemId == itemId?.ToString())
            && (filter.rarity == null || filter.rarity == rarity?.ToString());

    private static string? TypeOf(Store.IBuyable buyable) => buyable switch
    {
        TankData.Item => "tank",
        PowerUpCardData.Item => "powerup",
        PackItemData.Item => "pack",
        TankData.Item.BuyableTechTreeUpgrade => "techUpgrade",
        TankData.Item.BuyablePartUpgrade => "upgrade",
        TankPatternData.Item => "pattern",
        TankDecalData.Item => "decal",
        _ => null,
    };

    /// <summary>What is absent lets everything pass.</summary>
    public sealed class Filter
    {
        public string? type, rarity, itemId;
    }
}
