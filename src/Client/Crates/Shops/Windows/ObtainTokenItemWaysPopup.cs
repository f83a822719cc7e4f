/*
 * Shows the player's season coins and one clickable row for each way to get more that has
 * something to give now. Refresh takes the list from FindWays, which works it out from missions,
 * lucky draw, crates, orders and store, and hands each entry to an ObtainTokenItemItem. Every
 * entry carries its own Jump action, and JumpToView closes the popup before running it. The order
 * in which FindWays yields is the order of the rows, and the first row is highlighted.
 */
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Lists the ways to get season coins that are currently available, with links.</summary>
public sealed class ObtainTokenItemWaysPopup : ProfileWindow
{
    private OfferFrame _frame = null!;
    private Counter _amount = null!;
    private Label _unit = null!;
    private RowList<ObtainTokenItemItem> _ways = null!;

    public enum ObtainTokenWayType { FinishTask, Lottery, OpenBox, PayMoney, Miliary }

    private static IntegralShopManager Manager => IntegralShopManager.Instance!;

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.AppendWindow(menus.Take<ObtainTokenItemWaysPopup>());
    }

    protected override void Build()
    {
        var coin = new ModelView
        {
            Anchor = Anchor.TopLeft, Position = new(20, -20), Size = new(400), Yaw = 196, Pitch = 8, CanTurn = true,
        };
        coin.Model = Host.Current.Get<ModelKit>().MakeCoin(new(0xFFA92E));
        Children =
        [
            _frame = new OfferFrame(this, Texts.MoreCoins)
            {
                Stage =
                {
                    Margins = new(44, 130, 44, 40), Children =
                    [
                        coin,
                        _amount = new Counter(Look.Value with { Size = 110, Weight = 900, Shadow = new(0, 5) })
                        {
                            Anchor = Anchor.TopLeft, Position = new(20, -420), Size = new(400, 130), Align = Anchor.Centre, Wraps = false,
                        },
                        _unit = new Label(Look.Strong)
                        {
                            Anchor = Anchor.TopLeft, Position = new(20, -548), Size = new(400, 36), Align = Anchor.Centre, Wraps = false,
                        },
                        _ways = new RowList<ObtainTokenItemItem>(
                            static () => new ObtainTokenItemItem(),
                            new VerticalLayout { Spacing = 10 }) { Anchor = Anchor.RightEdge, Margins = new(0, 16, 0, 0), Width = 840 },
                    ],
                },
            },
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        (_frame.Time.Until, _amount.Value) = (Manager.IsUnlcokActive ? Manager.EndTime : null, Manager.CurrentAmount);
        _unit.Text = Texts.SeasonCoins.GetLocalized($"{Manager.CurrentAmount}");
        _frame.Note = Manager.IsUnlcokActive ? Texts.ClosesOn.GetLocalized(Wording.Day(Manager.EndTime.ToLastMoment())) : "";
        // Cleared by the first row that is set up, so just the first way found gets the main
        // style.
        var isFirst = true;
        _ways.Show(FindWays(profile).ToList(), (row, way) =>
        {
            row.SetUp(way, isFirst);
            // Assigned anew at each refresh, so that a click follows the way the row shows now.
            row.Clicked = () => JumpToView(way);
            isFirst = false;
        });
    }

    private void JumpToView(ObtainTokenWayInfo way)
    {
        // Closing comes first: after the jump, Back could act on the window just opened.
        Back();
        way.Jump();
    }

    /// <summary>
    /// Yields the ways by priority: missions, lucky draw, crates, orders, store. Each is left out
    /// when it would bring no coins, so the list can be empty.
    /// </summary>
    private static IEnumerable<ObtainTokenWayInfo> FindWays(LocalProfile profile)
    {
        var coin = IntegralShopManager.Coin?.UniqueId ?? default;
        // The links need a screen manager, and the crate link captures this one.
        if (App.ScreenManager is not { } menus)
            yield break;
        // In the shop's last days, no missions pay coins.
        var aDay = (MissionsManager.Instance?.Offered ?? []).Where(static item => item.Data.IsEvent)
            .Sum(item => item.Data.Rewards.Tokens.Where(token => token.id == coin).Sum(static token => token.amount));
        // The sum covers event missions only: two of them paying 20 and 30 coins give 50, and with
        // none on offer it is 0 and the row is left out.
        if (aDay > 0)
            yield return new(
                ObtainTokenWayType.FinishTask, Texts.Missions,
                Texts.MissionsNote.GetLocalized($"{aDay}"),
                new("places/missions"),
                MissionsWindow.OpenSeason);
        // Find stops at the first gift that holds season coins and gives null when there is none,
        // which fails the pattern. IsThere is tested first, so gifts are not searched without a
        // draw.
        if (LuckyDrawPopUp.IsThere && LuckyDrawItem.FindGifts().Find(gift => Count(gift.rewards, coin) > 0) is { } gift)
            yield return new(
                ObtainTokenWayType.Lottery, Texts.LuckyDraw,
                Texts.LuckyDrawNote.GetLocalized(gift.target!, $"{Count(gift.rewards, coin)}"),
                Icons.Get("ticket"), LuckyDrawPopUp.Open);
        // One total per crate, with zeros dropped so that they do not become the minimum: totals
        // of 0, 10 and 40 are announced as 10 to 40.
        var crates = App.Chests.Select(crate => crate.Tokens.Where(token => token.id == coin).Sum(static token => token.amount))
            .Where(static amount => amount > 0).ToList();
        // Also protects Min and Max, which throw on an empty list of numbers.
        if (crates.Count > 0)
            yield return new(
                ObtainTokenWayType.OpenBox, Texts.Crates,
                Texts.CratesNote.GetLocalized($"{crates.Min()}", $"{crates.Max()}"),
                new("chests/gold-crate"),
                () => ChestJumpTo(profile, menus));
        // Adds up the coins in the bundles that FindLeft returns; the pattern tests the sum and
        // names it for the note.
        if (MilitaryOrderWindow.FindLeft(profile, Activity.MilitaryMeritCategory_1).Sum(bundle => Count(bundle, coin)) is > 0 and var left)
            yield return new(
                ObtainTokenWayType.Miliary, Texts.Orders,
                Texts.OrdersNote.GetLocalized($"{left}"),
                Icons.Get("military-token"), MilitaryOrderWindow.ShowIntegralMilitaryView);
        // Needs both working payments and a proportion above 0, or a purchase would bring no
        // coins.
        if (App.Store.CanMakePayments && Manager.Proportion > 0)
            yield return new(
                ObtainTokenWayType.PayMoney, Texts.Store,
                Texts.StoreNote.GetLocalized($"{Manager.Proportion}"),
                new("places/store"), StoreHardViewJumpTo);
    }

    /// <summary>
    /// Adds up entries with the same coin, so 10 and 5 give 15. A null bundle counts as 0.
    /// </summary>
    private static int Count(Email.Annex? bundle, UniqueId coin) =>
        bundle?.tokens.Where(token => token.id == coin).Sum(static token => token.amount) ?? 0;

    /// <summary>Opens the first won crate, or the store's crates.</summary>
    private static void ChestJumpTo(LocalProfile profile, ScreenManager menus)
    {
        // The default of -1 tells "no crate" apart from a crate in slot 0. Slots of null, null and
        // a crate give 2; empty or missing slots lead to the store.
        if (profile.ChestSlots is { } slots
            && Enumerable.Range(0, slots.Count).FirstOrDefault(slot => slots[slot] != null, -1) is var slot and >= 0)
            ChestOpeningPopUp.Open(slot);
        else
            StoreWindow.Open(PackItemData.PackCategory.ChestPack);
    }

    private static void StoreHardViewJumpTo() => StoreWindow.Open(PackItemData.PackCategory.HardCurrency);

    /// <summary>A way to get coins, with its link.</summary>
    public sealed record ObtainTokenWayInfo(ObtainTokenWayType Type, string Title, string Content, Picture Icon, Action Jump);
}

/// <summary>A way to get coins. The whole row is clickable.</summary>
public sealed class ObtainTokenItemItem : InfoRow
{
    private readonly Panel _go;
    private readonly Label _word;

    /// <summary>
    /// The constructors form a chain because the base class needs the finished panel, and the panel
    /// needs its label. Each step passes its new widget on, so the label and panel kept in the
    /// fields are the very ones on display.
    /// </summary>
    public ObtainTokenItemItem() : this(new Label(Texts.Go, Look.Action with { Size = 26 }) { Anchor = Anchor.Fill, Wraps = false })
    {
    }

    private ObtainTokenItemItem(Label word) : this(
        word, new Panel(Look.Plain.Panel) { Size = new(170, 78), StopsPointer = false, Children = [word] })
    {
    }

    private ObtainTokenItemItem(Label word, Panel go) : base("", "", go)
    {
        (_word, _go, Height) = (word, go, 118);
    }

    /// <summary>
    /// Sets both the highlighted and the plain look, because a row that was first before may now
    /// show another way.
    /// </summary>
    public void SetUp(ObtainTokenItemWaysPopup.ObtainTokenWayInfo way, bool isBest)
    {
        (Icon, Title, Note, IsChosen) = (way.Icon, way.Title, way.Content, isBest);
        var style = isBest ? Look.Main : Look.Plain;
        (_go.Style, _word.Color) = (style.Panel, style.Text);
    }
}
