using Duskroll.Tracking;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

[HomePart(HomeEdge.Bottom, 50)]
public sealed class StoreButton : HomeButton
{
    public StoreButton() : base("store", Texts.Store) => Components.Add(new DebtController());

    protected override void Open(ScreenManager menus)
    {
        menus.AppendWindow(menus.Take<StoreWindow>());
        Analytics.StoreButtonClicked("BottomBar");
    }

    protected override void Refresh(LocalProfile profile) => Alert.IsOn = Array.Exists(StoreWindow.Discounted, profile.HasDiscountActivity);
}

/// What is offered for a time. It begins when the player first sees it here.
[HomePart(HomeEdge.Right, 20)]
public sealed class OfferButton() : HomeButton("offers", Texts.Offer)
{
    private PackItemData? _offer;
    private DateTime _end;

    public override bool IsThere => _offer != null && App.ServerTime < _end;

    protected override void Open(ScreenManager menus) => OfferWindow.Open(_offer!);

    protected override void Refresh(LocalProfile profile)
    {
        _offer = profile.Stats.Battles == 0 ? null : App.Packs.FirstOrDefault(pack =>
            pack is { Category: PackItemData.PackCategory.Offers, IsValid: true } && profile.IsRankUnlocked(pack)
            && pack.CreatePackItem() is var item && App.Store.GetSellingCurrency(item) != Store.Currency.Unknown && profile.isPackAvailable(item, false) && !pack.HasExpired());
        if (_offer == null)
            return;
        _end = _offer.StartOffer();
        Ribbon.ShowDiscount(_offer.PercentageOff / 100f);
    }
}
