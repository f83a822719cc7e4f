/*
 * Advertises offers as banners in the home screen's event carousel. Two of them lead to windows of
 * their own; the others derive from PackBanner, whose Refresh asks the subclass for a pack through
 * Find and for its end through EndOf. The visibility, the discount and the opened window all
 * follow from that stored pack, so a PackBanner isn't there until Refresh has found one. OnFrame
 * starts the time of a pack that has no end yet.
 */
using Duskroll.Core.Clocks;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Events.Windows;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Bonus for players who have never paid.</summary>
[HomePart(HomeEdge.Event, 180)]
public sealed class FirstPurchaseBanner() : EventBanner("first-purchase", Texts.FirstPurchase)
{
    /// <summary>
    /// Narrower than CanShow: a player who has paid but not collected loses this banner and reaches
    /// the bonus through FirstIapButton, which has no such condition.
    /// </summary>
    public override bool IsThere => App.UserProfile is { Paying: false } profile && FirstIapRewardsWindow.CanShow(profile);

    public override string Words => Texts.BuyAnything;

    public override string Verb => Texts.SeeGift;

    /// <summary>Players who own the tank get a crate instead.</summary>
    public override void Refresh(LocalProfile profile) =>
        Picture = new(Activities.GetFirstIapReward()?.duroz.Count > 0 ? "events/first-purchase" : "events/first-purchase-crate");

    /// <summary>
    /// The argument is evaluated only if the screen manager exists, which is why the second access
    /// can't meet null.
    /// </summary>
    public override void GoOn() => App.ScreenManager?.AppendWindow(App.ScreenManager!.Take<FirstIapRewardsWindow>());

    protected override void Open() => GoOn();
}

[HomePart(HomeEdge.Event, 190)]
public sealed class SetOfPacksBanner() : EventBanner("tank-in-parts", Texts.SetOfPacks)
{
    public override bool IsThere => Activities.multiPacksActivity.IsOpen;

    public override string Words => Activities.multiPacksActivity.IsWon ? Texts.SetIsComplete : Texts.SetNote;

    public override string Verb => Activities.multiPacksActivity.IsWon ? Ui.Texts.Collect : Texts.SeeParts;

    public override void Refresh(LocalProfile profile)
    {
        Note = Activities.multiPacksActivity.ExcludeTank?.Title ?? "";
        // Set before the time, which depends on it: a won set shows the badge and no countdown.
        Badge.IsOn = Activities.multiPacksActivity.IsWon;
        Time.Until = Badge.IsOn ? null : Activities.multiPacksActivity.GetExpiredDate();
    }

    public override void GoOn() => MultiPacksActivityPopup.Open();

    protected override void Open() => GoOn();
}

/// <summary>Base class of the banners for a limited-time pack.</summary>
public abstract class PackBanner(string picture) : EventBanner(picture, "")
{
    /// <summary>
    /// No end time means that the offer hasn't started, which counts as available. Otherwise the
    /// banner goes at the exact moment of the end, by server time.
    /// </summary>
    public override bool IsThere => Pack != null && (Time.Until == null || App.ServerTime < Time.Until);

    public override string Words => Texts.OfferNote;

    public override string Verb => Texts.SeeOffer;

    public override (Picture? Icon, string Text) Value => (null, Pack == null ? "" : OfferWindow.DescribeDiscount(Pack));

    /// <summary>
    /// Written only by Refresh. Null means that there is nothing to offer and hides the banner.
    /// </summary>
    protected PackItemData? Pack { get; private set; }

    /// <summary>
    /// The pack comes first, as title and end are read from it. An end of null clears the time, and
    /// OnFrame may then start it.
    /// </summary>
    public override void Refresh(LocalProfile profile)
    {
        Pack = Find(profile);
        Title = Pack?.OriginalTitle ?? "";
        Time.Until = Pack != null ? EndOf(Pack) : null;
    }

    /// <summary>
    /// Needs a pack, so it may only be called while IsThere holds.
    /// </summary>
    public override void GoOn() => OfferWindow.Open(Pack!);

    /// <summary>
    /// Returns the pack to advertise, or null for none. Called on each Refresh, so the banner can
    /// change its pack.
    /// </summary>
    protected abstract PackItemData? Find(LocalProfile profile);

    /// <summary>End of the offer; null until the player has seen it.</summary>
    protected virtual DateTime? EndOf(PackItemData pack) => pack.GetExpiration();

    /// <summary>The offer's time starts when its banner is first visible in the carousel.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        // The check of Alpha keeps an unseen banner from using up the offer's time. Storing the
        // returned end makes the condition false, so Show isn't called again on the next frame.
        if (Pack != null && Time.Until == null && Alpha > 0)
            Time.Until = ConditionPackController.Show(Pack);
    }

    protected override void Open() => GoOn();
}

[HomePart(HomeEdge.Event, 210)]
public sealed class TankOfferBanner() : PackBanner("starter-pack")
{
    public override DateTime? Start => Time.Until ?? App.ServerTime;

    /// <summary>
    /// The same search as for the tile in the offer strip, so both pick their pack by the same
    /// rules.
    /// </summary>
    protected override PackItemData? Find(LocalProfile profile) => StoreOfferTiles.FindOffer(profile);
}

[HomePart(HomeEdge.Event, 195)]
public sealed class TankUpgradeBanner() : PackBanner("workshop")
{
    /// <summary>
    /// Takes the pack from the controller that also supplies ConditionPackTiles.
    /// </summary>
    protected override PackItemData? Find(LocalProfile profile) => App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade);
}

/// <summary>Base class of the banners for packs that are sold during an event.</summary>
public abstract class SeasonPackBanner(string picture, string pack) : PackBanner(picture)
{
    public override DateTime? Start => ServerDate.Parse(Event?.startDate);

    /// <summary>
    /// The pack's own description wins; the general note of PackBanner is used when there is none.
    /// </summary>
    public override string Words => Pack?.Description?.GetLocalized() ?? base.Words;

    protected abstract Metagame.ActivityData? Event { get; }

    public override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        Note = PeriodOf(Event);
    }

    /// <summary>
    /// Several packs may be on offer during events; each banner picks the one whose name was passed
    /// to its constructor.
    /// </summary>
    protected override PackItemData? Find(LocalProfile profile) =>
        SeasonPacks.FindOffered(profile).FirstOrDefault(offered => offered.Name == pack);

    /// <summary>
    /// The end follows the event instead of the moment when the player first saw the pack.
    /// </summary>
    protected override DateTime? EndOf(PackItemData pack) => OfferWindow.FindEventEnd(pack);
}

/// <summary>A tank with a pattern and a decal.</summary>
[HomePart(HomeEdge.Event, 183)]
public sealed class ChristmasPackBanner() : SeasonPackBanner("christmas-pack", SeasonPacks.Christmas)
{
    public override string Words
    {
        get
        {
            // Falls back to the general text unless the pack contains a tank with both its data
            // and its part levels.
            if (Pack?.ClaimablesFactories is not { } contents
                || contents.OfType<TankFactoryData>().FirstOrDefault() is not { Info: { TankData: { } tank, PartsUpgrades: var levels } })
                return base.Words;
            var customs = contents.OfType<TankCustomsFactoryData>().Select(static part => part.TankCustomsData).OfType<TankCustomsData>();
            // Levels count from 0 and are shown from 1, so a stored 4 reads as 5. The muzzle's
            // level stands for all parts. The second line lists the patterns and decals.
            return $"{Texts.TankWithParts.GetLocalized(tank.Title, $"{levels.Muzzle + 1}")}\n"
                + Wording.List(customs.Select(Utils.CustomsTitle));
        }
    }

    protected override Metagame.ActivityData? Event => Activities.christmasActivity;
}

/// <summary>
/// Differs from the other season banner only in picture, pack name and event; the text comes from
/// SeasonPackBanner.
/// </summary>
[HomePart(HomeEdge.Event, 186)]
public sealed class TechnologyPackBanner() : SeasonPackBanner("crates", SeasonPacks.Technology)
{
    protected override Metagame.ActivityData? Event => Activities.techPointsPackActivity;
}
