using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Shop;

/// Sells: prices, orders and discounts of the signed-in player.
public sealed partial class Store
{
    /// What is being claimed, while its buyer takes it over.
    public IBuyable? CurrentBuyable { get; set; }

    /// The price list that holds for the buyer: the buyable's own, with the buyer's discount.
    public BuyableInfo GetBuyableInfo(IBuyable buyable) => App.UserProfile?.GetBuyableInfo(buyable) ?? buyable.BaseStoreInfo;
}
