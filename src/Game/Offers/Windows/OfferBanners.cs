/*
 * Defines the event banners that lead to purchases. A banner tells through IsThere whether it
 * applies, and both Open and GoOn lead to its window. PackBanner keeps the pack that its last
 * Refresh found, and its subclasses decide which pack that is and how its time starts. Refresh
 * therefore has to run before IsThere, Title or GoOn mean anything for those.
 */
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// For who has never paid.
[HomePart(HomeEdge.Event, 180)]
public sealed class FirstPurchaseBanner() : EventBanner("level-gifts", Texts.FirstPurchase)
{
    public override bool IsThere => App.UserProfile is { Paying: false } profile && FirstIapRewardsWindow.CanShow(profile);

    public override string Words => Texts.BuyAnything;

    public override string Verb => Texts.SeeGift;

    /// <summary>
    /// Without a screen manager nothing happens; the window isn't even taken then.
    /// </summary>
    public override void GoOn() => App.ScreenManager?.AppendWindow(App.ScreenManager!.Take<FirstIapRewardsWindow>());

    protected override void Open() => GoOn();
}

[HomePart(HomeEdge.Event, 190)]
public sealed class SetOfPacksBanner() : EventBanner("workshop", Texts.SetOfPacks)
{
    public override bool IsThere => Activities.IsMultiPacksActivityAvailable;

    public override string Words => Texts.SetNote;

    public override string Verb => Texts.SeeParts;

    public override void Refresh(LocalProfile profile)
    {
        Note = Activities.multiPacksActivity.ExcludeTank?.Title ?? "";
        // The end date is read only while the activity is available; otherwise the time is
        // cleared.
        Time.Until = IsThere ? Activities.multiPacksActivity.GetExpiredDate() : null;
    }

    public override void GoOn() => MultiPacksActivityPopup.Open();

    protected override void Open() => GoOn();
}

/// One pack that is offered for a time.
public abstract class PackBanner(string picture) : EventBanner(picture, "")
{
    /// <summary>
    /// Set only by Refresh and null until then, which keeps the banner hidden.
    /// </summary>
    private PackItemData? _pack;

    /// <summary>
    /// A pack without an end time stays until a Refresh finds none; one with an end time disappears
    /// at that moment, without waiting for a Refresh.
    /// </summary>
    public override bool IsThere => _pack != null && (Time.Until == null || App.ServerTime < Time.Until);

    public override string Words => Texts.OfferNote;

    public override string Verb => Texts.SeeOffer;

    public override void Refresh(LocalProfile profile)
    {
        _pack = Find(profile);
        Title = _pack?.OriginalTitle ?? "";
        // Asking for the end also starts the offer's time, so a Refresh is not a mere read.
        Time.Until = _pack != null ? StartOf(_pack) : null;
    }

    /// <summary>
    /// Needs a pack, so call it only while IsThere is true.
    /// </summary>
    public override void GoOn() => OfferWindow.Open(_pack!);

    protected abstract PackItemData? Find(LocalProfile profile);

    /// Its time begins when it is first seen. Answers when that ends.
    protected abstract DateTime? StartOf(PackItemData pack);

    protected override void Open() => GoOn();
}

[HomePart(HomeEdge.Event, 210)]
public sealed class TankOfferBanner() : PackBanner("tank-sale")
{
    public override DateTime? Start => Time.Until;

    protected override PackItemData? Find(LocalProfile profile) => StoreOfferTiles.FindOffer(profile);

    protected override DateTime? StartOf(PackItemData pack) => pack.StartOffer();
}

[HomePart(HomeEdge.Event, 195)]
public sealed class TankUpgradeBanner() : PackBanner("workshop")
{
    protected override PackItemData? Find(LocalProfile profile) => App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade);

    protected override DateTime? StartOf(PackItemData pack) => ConditionPackController.Show(pack);
}
