using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players.Records;

/// <summary>A fraction off the price of whatever passes the filter.</summary>
public sealed class Discount
{
    public float value;
    public Filter filter = new();

    public Store.SimpleDiscount ToStoreDiscount()
    {
        var filters = new List<Predicate<Store.IBuyable>>();
        if (filter.type is { } type)
            filters.Add(buyable => IsOfType(buyable, type));
        if (filter.itemId is { } id)
            filters.Add(buyable => buyable is IUniquelyIdentified item && item.UniqueId.ToString() == id);
        if (filter.rarity is { } rarity)
            filters.Add(buyable => buyable is PowerUpCardData.Item card && card.Data.CardRarity.ToString() == rarity);
        return new Store.SimpleDiscount(value, filters);
    }

    /// <summary>The same for what the account server sells, which knows things by their type and id.</summary>
    public bool Matches(string type, UniqueId itemId) =>
        (filter.type == null || filter.type == type) && (filter.itemId == null || filter.itemId == itemId.ToString())
            && filter.rarity == null;

    private static bool IsOfType(Store.IBuyable buyable, string type) => type switch
    {
        "tank" => buyable is TankData.Item,
        "powerup" => buyable is PowerUpCardData.Item,
        "pack" => buyable is PackItemData.Item,
        "techUpgrade" => buyable is TankData.Item.BuyableTechTreeUpgrade,
        "upgrade" => buyable is TankData.Item.BuyablePartUpgrade,
        "pattern" => buyable is TankPatternData.Item,
        "decal" => buyable is TankDecalData.Item,
        _ => false,
    };

    /// <summary>What is absent lets everything pass.</summary>
    public sealed class Filter
    {
        public string? type, rarity, itemId;
    }
}
