using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

/// Sells: prices, orders and discounts of the signed-in player.
public sealed partial class Store
{
    private IBuyable? _currentBuyable;

    /// What is being claimed, while its buyer takes it over.
    public static IBuyable? CurrentBuyable
    {
        get => App.Store._currentBuyable;
        set => App.Store._currentBuyable = value;
    }

    /// The price list that holds for the buyer: the buyable's own, with the buyer's discount.
    public BuyableInfo GetBuyableInfo(IBuyable buyable) => App.UserProfile?.GetBuyableInfo(buyable) ?? buyable.BaseStoreInfo;

    /// The product of this id, or none.
    public IapId? FindIapId(string? id) => GameData.Current.Products.Find(product => product.ToString() == id);

    /// When a delivery comes to the signed-in player: earlier with VIP.
    public static DateTime CalculateDeliverTimeVip(DateTime deliverOriginal, DateTime deliverTimeNoVip, DateTime boughtTime) =>
        App.UserProfile is { HasVip: true }
            ? boughtTime + (deliverTimeNoVip - boughtTime).Times(1.0 / App.UserProfileData.UpgradeSpeedMultiplier)
            : deliverOriginal;
}
