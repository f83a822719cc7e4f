using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players.Records;

/// <summary>A discount, as a fraction of the price, for everything that passes the filter.</summary>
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

    /// <summary>Returns whether an item passes the filter. The server identifies its items by type and id.</summary>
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

    /// <summary>Missing members match everything.</summary>
    public sealed class Filter
    {
        public string? type, rarity, itemId;
    }
}
