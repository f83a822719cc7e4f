/*
 * Fills two rows at the bottom of the VIP tab, one for the gift and one for prices with links.
 * StoreWindow calls Show with the packs of the VIP shelf, then reads Active and Height to keep
 * room below that shelf: 92 + 20 = 112 when visible, otherwise 0.
 */
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Terms of VIP: the gift for the first purchase, the prices of subscriptions, their automatic renewal, and links to
/// the game's rules.</summary>
public sealed class VipTerms : HorizontalLayout
{
    private readonly InfoRow _gift = new(Texts.FirstVipGift) { Grow = 1 };
    private readonly InfoRow _subscriptions = new("", "", SubscriptionDetails.MakeLinks()) { Grow = 2 };

    public VipTerms()
    {
        (Anchor, Height, Spacing) = (Anchor.BottomEdge, 92, 20);
        Children = [_gift, _subscriptions];
    }

    /// <summary>Hidden when there is nothing to say.</summary>
    public void Show(IEnumerable<PackItemData.Item> packs, LocalProfile profile)
    {
        // An empty list hides the gift row, either because the player has been VIP before or
        // because no rewards are set.
        List<BundleItem> gifts = profile.HasBeenVip || App.ActivityData.newVipRewards is not { } bundle ? [] : [.. BundleItem.Of(bundle)];
        _gift.Active = gifts.Count > 0;
        _gift.Icon = gifts.FirstOrDefault()?.Picture;
        _gift.Note = Wording.List(gifts.Select(static gift => $"{gift.Amount} × {gift.Name}"));
        // Leaves out Premium packs and those sold for gold, so the renewal note stands only beside
        // prices of the remaining packs sold for money.
        var prices = packs.Where(
            static pack => pack.Category != PackItemData.PackCategory.Premium && App.Store.GetSellingCurrency(pack) == Store.Currency.Iap)
            .Select(static pack => $"{pack.OriginalTitle} {App.Store.GetPrice(pack.StoreInfo.IapId)}").ToList();
        _subscriptions.Active = prices.Count > 0;
        _subscriptions.Title = string.Join("  ·  ", prices);
        _subscriptions.Note = Texts.SubscriptionsRenew;
        // One row is enough to keep the whole widget visible.
        Active = _gift.Active || _subscriptions.Active;
    }
}
