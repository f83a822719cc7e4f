/*
 * Two buttons of the home screen: one opens the store and signals news in it, the other is there
 * only while a timed offer runs. Refresh takes the profile and stores what is shown, which is the
 * alert of the first button, or the offer and its end time for the second. IsThere and Open of the
 * offer button then work from those fields, so Open relies on an earlier Refresh having found an
 * offer.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

[HomePart(HomeEdge.Bottom, 50)]
public sealed class StoreButton : HomeButton
{
    private (bool Crate, bool Gold) _videos;

    public StoreButton() : base("store", Texts.Store) => Components.Add(new DebtController());

    protected override void Open(ScreenManager menus)
    {
        menus.AppendWindow(menus.Take<StoreWindow>());
        Analytics.StoreButtonClicked("BottomBar");
    }

    /// Videos come and go without any change of the player.
    protected override void OnFrame()
    {
        base.OnFrame();
        // Tuples compare by value, so the code below runs only in a frame where one of the two
        // flags differs from the remembered pair.
        if (StoreWindow.Videos is var videos && videos == _videos)
            return;
        _videos = videos;
        if (App.UserProfile is { } profile)
            Refresh(profile);
    }

    protected override void Refresh(LocalProfile profile) => Alert.IsOn = StoreWindow.HasNews(profile);
}

/// What is offered for a time. It begins when the player first sees it here.
[HomePart(HomeEdge.OfferStrip, 10)]
public sealed class OfferButton() : HomeButton("offers", Texts.Offer)
{
    private const int BattlesBefore = 2;

    private PackItemData? _offer;
    private DateTime _end;

    public override bool IsThere => _offer != null && App.ServerTime < _end;

    /// The largest that this player can have now.
    public static PackItemData? FindOffer(LocalProfile profile) => profile.Stats.Battles < BattlesBefore ? null : App.Packs.Where(pack =>
        pack is { Category: PackItemData.PackCategory.Offers, IsValid: true } && profile.IsRankUnlocked(pack)
        && pack.CreatePackItem() is var item && profile.IsPackUnlockedTournamentMedal(item)
        && App.Store.GetSellingCurrency(item) is not Store.Currency.Unknown and var currency
        && App.Store.CanBuy(item, currency) is Store.OrderError.None or Store.OrderError.NotEnoughCurrency && !pack.HasExpired())
        .MaxBy(static pack => pack.BaseStoreInfo.IapId?.ExpectedPriceTier ?? 0);

    protected override void Open(ScreenManager menus) => OfferWindow.Open(_offer!);

    protected override void Refresh(LocalProfile profile)
    {
        _offer = FindOffer(profile);
        // The old end time may stay, because IsThere tests the offer first.
        if (_offer == null)
            return;
        _end = _offer.StartOffer();
        Ribbon.Text = OfferWindow.TellDiscount(_offer);
    }
}
