/*
 * Shows banners for sales on tanks, paint, upgrades and store categories. SaleBanner does the
 * shared work: a subclass supplies the activity in Running, from which the start and end times are
 * read, and the price factor in Factor, from which the saving text and the ribbon are made.
 * StoreSaleBanner goes one step further and derives all of these from a single PackCategory, so
 * its subclasses add only a picture, a title and words. Refresh has to run again for a changed
 * sale to reach the ribbon and the end time.
 */
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Events.Windows;

/// <summary>Base class of the banners for limited-time discounts.</summary>
public abstract class SaleBanner : EventBanner
{
    private readonly Ribbon _ribbon = new() { Anchor = Engine.Interface.Anchor.TopLeft, Position = new(0, -14) };
    /// <summary>
    /// Factor that the ribbon shows now. It starts at 0, which no ordinary discount has, so the
    /// first Refresh draws the ribbon.
    /// </summary>
    private float _shown;

    protected SaleBanner(string picture, string title, string verb) : base(picture, title)
    {
        Verb = verb;
        Object.AddChild(_ribbon.Object);
    }

    public override string Verb { get; }

    /// <summary>
    /// Reads Factor anew at each call, unlike the ribbon, which changes only in Refresh.
    /// </summary>
    public override (Picture? Icon, string Text) Value => (null, SavingOf(Factor));

    /// <summary>
    /// Doesn't depend on IsThere, whereas the end time set in Refresh does.
    /// </summary>
    public override DateTime? Start => ServerStart(Running?.startDate);

    protected abstract Metagame.ActivityData? Running { get; }

    /// <summary>Price factor: 0.8 for a discount of 20%.</summary>
    protected abstract float Factor { get; }

    public override void Refresh(LocalProfile profile)
    {
        Time.Until = IsThere ? ServerStart(Running?.endDate) : null;
        // The argument also stores the new factor, so an unchanged one skips the redraw. A factor
        // of 0.8 is kept in _shown and gives the ribbon 1 - 0.8 = 0.2, a discount of 20%.
        if (_shown != Factor)
            _ribbon.ShowDiscount(1 - (_shown = Factor));
    }

    private static DateTime? ServerStart(string? date) => Core.Clocks.ServerDate.Parse(date);
}

[HomePart(HomeEdge.Event, 100)]
public sealed class TankSaleBanner() : SaleBanner("tank-sale", Texts.TankSale, Texts.SeeTheTanks)
{
    public override bool IsThere => Activities.IsTankDiscountActivity("");

    public override string Words => Texts.TankSaleWords;

    protected override Metagame.ActivityData? Running => Activities.tankDiscountActivity;

    /// <summary>
    /// SavingOn gives the part saved, while Factor is the part still paid: a saving of 0.2 becomes
    /// 0.8.
    /// </summary>
    protected override float Factor => 1 - Store.SavingOn(Store.DiscountOffer.Type.Tank);

    public override void GoOn() => Sale.OfTanks(App.UserProfile!)?.Go(App.ScreenManager!);
}

[HomePart(HomeEdge.Event, 110)]
public sealed class PaintSaleBanner() : SaleBanner("paint", Texts.PaintSale, Texts.SeeThePaint)
{
    public override bool IsThere => IsForPlayer && Activities.IsCustomItemDiscountActivity("");

    /// <summary>
    /// The pattern is also false without a profile, so the banner stays hidden until one is loaded.
    /// </summary>
    public override bool IsForPlayer => App.UserProfile is { UnlockedCustoms: true };

    public override string Words => Texts.PaintSaleWords;

    protected override Metagame.ActivityData? Running => Activities.customItemDiscountActivity;

    protected override float Factor => 1 - Store.SavingOn(Store.DiscountOffer.Type.Custom);

    public override void GoOn() => Sale.OfCustoms(App.UserProfile!)?.Go(App.ScreenManager!);
}

/// <summary>Discount on upgrades paid with silver.</summary>
[HomePart(HomeEdge.Event, 120)]
public sealed class WorkshopBanner() : SaleBanner("workshop", Texts.WorkshopDays, Texts.ToTheWorkshop)
{
    public override bool IsThere => Activities.IsUpgradeSoftDiscountActivity(-1);

    public override string Words => Texts.WorkshopWords;

    protected override Metagame.ActivityData? Running => Activities.upgradeSoftDiscountActivity;

    protected override float Factor => 1 - Store.SavingOn(Store.DiscountOffer.Type.Upgrade);

    public override void GoOn() => App.ScreenManager?.OpenUpgrades();
}

/// <summary>Discount on finishing upgrades with gold.</summary>
[HomePart(HomeEdge.Event, 130)]
public sealed class NightShiftBanner() : SaleBanner("workshop", Texts.NightShift, Texts.ToTheWorkshop)
{
    public override bool IsThere => Activities.IsHasteReducedFor(App.UserProfile);

    /// <summary>
    /// Depends on the tank equipped now, so equipping one of another tier can change the answer.
    /// Without a profile, a tank or an activity it is false.
    /// </summary>
    public override bool IsForPlayer => App.UserProfile?.EquippedTank is { Tier: var tier }
        && Activities.upgradeDiscountActivity?.Includes(tier) == true;

    public override string Words => Texts.NightShiftWords;

    protected override Metagame.ActivityData? Running => Activities.upgradeDiscountActivity;

    /// <summary>
    /// The activity holds the factor itself, so nothing is subtracted here. Without an activity, 1
    /// means the full price and a ribbon of 0.
    /// </summary>
    protected override float Factor => Activities.upgradeDiscountActivity?.discount ?? 1;

    public override void GoOn() => App.ScreenManager?.OpenUpgrades();
}

/// <summary>Discount on a category of the store.</summary>
public abstract class StoreSaleBanner(string picture, string title, PackCategory category) : SaleBanner(picture, title, Texts.ToTheStore)
{
    /// <summary>
    /// StoreNews decides whether the sale is on for this player; Running and Factor read the
    /// activity of the same category, so the three must agree on the category.
    /// </summary>
    public override bool IsThere => App.UserProfile is { } profile && StoreNews.HasSale(category, profile);

    public override bool IsForPlayer => App.UserProfile is { } profile && StoreNews.CanHaveSale(category, profile);

    protected override Metagame.ActivityData? Running => Activities.GetDiscountActivityByCategory(category);

    /// <summary>
    /// Falls back to 1, the full price, when the category has no discount activity.
    /// </summary>
    protected override float Factor => Activities.GetDiscountActivityByCategory(category)?.discount ?? 1;

    public override void GoOn() => StoreWindow.Open(category);
}

[HomePart(HomeEdge.Event, 140)]
public sealed class GoldSaleBanner() : StoreSaleBanner("purse", Texts.GoldSale, PackCategory.HardCurrency)
{
    public override string Words => Texts.GoldSaleWords;
}

[HomePart(HomeEdge.Event, 141)]
public sealed class SilverSaleBanner() : StoreSaleBanner("purse", Texts.SilverSale, PackCategory.SoftCurrency)
{
    public override string Words => Texts.SilverSaleWords;
}

[HomePart(HomeEdge.Event, 150)]
public sealed class CrateSaleBanner() : StoreSaleBanner("crates", Texts.CrateSale, PackCategory.ChestPack)
{
    public override string Words => Texts.CrateSaleWords;
}

[HomePart(HomeEdge.Event, 160)]
public sealed class ShellSaleBanner() : StoreSaleBanner("shells", Texts.ShellSale, PackCategory.Ammo)
{
    public override string Words => Texts.ShellSaleWords;
}
