using Duskroll.Shop;

namespace Duskroll.Crates;

public interface IIntegralShopManager
{
    /// <summary>True when the season's shop is open and the player has reached its level.</summary>
    bool IsUnlcokActive { get; }

    /// <summary>End of the season, when all its tokens expire.</summary>
    DateTime EndTime => default;

    /// <summary>Number of tokens that come with a purchase at this price.</summary>
    int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info);

    /// <summary>Number of tokens that a completed order has granted.</summary>
    int IapOrderGetIntegralNumber(Store.Order order) => 0;

    void AddIntegralForInventory(int amount)
    {
    }
}
