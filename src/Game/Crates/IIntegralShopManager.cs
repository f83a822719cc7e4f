using Duskroll.Shop;

namespace Duskroll.Crates;

public interface IIntegralShopManager
{
    /// <summary>Whether the token shop runs now and the player has reached its level.</summary>
    bool IsUnlcokActive { get; }

    /// <summary>With it the tokens are gone.</summary>
    DateTime EndTime => default;

    /// <summary>The tokens that come with what is sold at this price.</summary>
    int StoreBuyableInfoGetIntegralNumber(Store.BuyableInfo info);

    /// <summary>The tokens that a finished order has brought.</summary>
    int IapOrderGetIntegralNumber(Store.Order order) => 0;

    void AddIntegralForInventory(int amount)
    {
    }
}
