using Duskroll.Shop;

namespace Duskroll.Crates;

public interface IIntegralShopManager
{
    /// Whether the token shop runs now and the player has reached its level.
    bool IsUnlcokActive { get; }

    /// The tokens that come with what is sold at this price.
    int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info);

    /// The tokens that a finished order has brought.
    int IapOrderGetIntegralNumber(Store.Order order) => 0;

    void AddIntegralForInventory(int amount)
    {
    }
}
