/*
 * Refresh decides whether a VIP pack can be offered and fills in its price and battle bonus;
 * IsThere then shows the tile to players who haven't been VIP.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Tile for VIP among the offers, for players who never had it.</summary>
[HomePart(HomeEdge.OfferStrip, 50)]
public sealed class SubscriptionOnOffers : HomeButton
{
    /// <summary>
    /// Inclusive: level 5 gets the tile, level 4 doesn't.
    /// </summary>
    private const int FirstLevel = 5;

    private bool _isSold;

    public SubscriptionOnOffers() : base("offers", Texts.BecomeVip) => Icon = Icons.Get("vip");

    /// <summary>
    /// Stays false until a refresh has found a pack, and while no profile is loaded.
    /// </summary>
    public override bool IsThere => _isSold && App.UserProfile is { HasBeenVip: false };

    protected override void Open(ScreenManager menus) => StoreWindow.Open(PackItemData.PackCategory.Subscription);

    protected override void Refresh(LocalProfile profile)
    {
        var pack = profile.PlayerLevel.Level >= FirstLevel ? StoreWindow.CheapestVip : null;
        _isSold = pack != null;
        if (pack != null)
            OfferPrice.Of(pack).Show(Price);
        Reason = $"+{Wording.Percent(profile.VipLevel.BattleRewardMultiplier - 1)} {Shop.Texts.VipPay}";
    }
}
