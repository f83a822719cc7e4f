/*
 * Advertises store events in which purchases bring double. The base class derives everything from
 * one activity type: whether the event runs, whether the store sells that category to the player,
 * when it starts and ends, and which store page opens. The subclasses supply picture, title, text
 * and type. The one for money also overrides the type, so that a single banner can stand for gold
 * or silver.
 */
using Duskroll.Core.Clocks;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Banner for an event in which purchases bring double.</summary>
public abstract class DoubleBanner(string picture, string title, DoubleActivityType type) : EventBanner(picture, title)
{
    public override bool IsThere => App.Store.IsDoubled(Kind);

    public override bool IsForPlayer => App.Store.Sells(Store.CategoryOf(Kind));

    public override DateTime? Start => StartOf(Kind);

    public override (Picture? Icon, string Text) Value => (null, "×2");

    public override string Verb => Texts.ToTheStore;

    /// <summary>The event that is currently active.</summary>
    protected virtual DoubleActivityType Kind => type;

    /// <summary>
    /// The end time is cleared while the event is off, so that no countdown remains from an earlier
    /// refresh.
    /// </summary>
    public override void Refresh(LocalProfile profile) => Time.Until = IsThere ? Activities.DoubleActivityEndTime(Kind) : null;

    public override void GoOn() => StoreWindow.Open(Store.CategoryOf(Kind));

    /// <summary>
    /// A type without a case of its own, the chest among them, reads the chest's date. Without
    /// activity data the parser gets null.
    /// </summary>
    protected static DateTime? StartOf(DoubleActivityType kind) => ServerDate.Parse(kind switch
    {
        DoubleActivityType.Hard => Activities.doubleActivity?.hardStartDate,
        DoubleActivityType.Soft => Activities.doubleActivity?.softStartDate,
        DoubleActivityType.Ammo => Activities.doubleActivity?.ammoStartDate,
        _ => Activities.doubleActivity?.chestStartDate,
    });
}

/// <summary>Double gold or silver; gold when both are active.</summary>
[HomePart(HomeEdge.Event, 60)]
public sealed class DoubleMoneyBanner() : DoubleBanner("purse", Texts.MoreMoney, DoubleActivityType.Hard)
{
    /// <summary>Start of the running activity, otherwise of the next one.</summary>
    public override DateTime? Start =>
        IsThere ? base.Start
            : new[] { DoubleActivityType.Hard, DoubleActivityType.Soft }.Where(static kind => App.Store.Sells(Store.CategoryOf(kind)))
                .Select(StartOf).Where(static start => start > App.ServerTime).Min();

    public override string Words => Texts.MoreMoneyWords;

    /// <summary>
    /// 100 stands for no bonus: a discount of 150 gives (150 - 100) / 100 = 0.5 for the formatter.
    /// Missing data counts as 100 and thus as a bonus of 0.
    /// </summary>
    public override (Picture? Icon, string Text) Value =>
        (Icons.Get(Kind == DoubleActivityType.Hard
            ? "gold"
            : "silver"), $"+{Wording.Percent(((Activities.doubleActivity?.discount ?? 100) - 100) / 100f)}");

    /// <summary>
    /// Evaluated on each read, so the members of the base class follow the running event. With
    /// neither active this is Soft, for which IsThere is false.
    /// </summary>
    protected override DoubleActivityType Kind =>
        App.Store.IsDoubled(DoubleActivityType.Hard) ? DoubleActivityType.Hard : DoubleActivityType.Soft;

    public override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        Note = Value.Text;
    }
}

[HomePart(HomeEdge.Event, 70)]
public sealed class DoubleChestBanner() : DoubleBanner("crates", Texts.TwinCrates, DoubleActivityType.Chest)
{
    public override string Words => Texts.TwinCratesWords;
}

[HomePart(HomeEdge.Event, 80)]
public sealed class DoubleAmmoBanner() : DoubleBanner("shells", Texts.TwinShells, DoubleActivityType.Ammo)
{
    public override string Words => Texts.TwinShellsWords;
}
