/*
 * Builds the draw window and fills its right-hand side: the best prize, the extra rewards and the
 * two buttons with their prices. Build creates the widgets once and connects the buttons and the
 * wheel to the window's tasks. The three Show and Refresh methods are called by the window's
 * Refresh after it has checked that there are prizes, and they rely on that check. Prices and
 * ribbons follow TypeOf, the same rule that a press on the button uses.
 */
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Draw.Windows;

public sealed partial class LuckyDrawPopUp
{
    /// <summary>
    /// Left edge of the right-hand column. The wheel is centred at 500 and its model is about 913
    /// wide, so it ends near 957 and stays clear of this.
    /// </summary>
    private const float Left = 1060;

    /// <summary>
    /// This and the widgets below are set by Build and must not be used before it.
    /// </summary>
    private DriveWheel _wheel = null!;
    private ScreenFrame _frame = null!;
    private TimeChip _time = null!;
    private Label _best = null!;
    private Label _bestNote = null!;
    private ModelView _thing = null!;
    private Image _picture = null!;
    private Label _drawn = null!;
    private Meter _progress = null!;
    private RowList<LuckyDrawItem> _extraItemList = null!;
    private MainButton _drawButton = null!;
    private PriceButton _drawButtonTenTimes = null!;
    private Ribbon _promoLeft = null!;
    private Ribbon _promoRight = null!;
    /// <summary>
    /// The best prize now on display, kept so that a refresh does not build its 3D model again.
    /// </summary>
    private Email.Annex? _shownBest;

    /// <summary>
    /// The fields are assigned while the tree is put together, so a widget that moves to another
    /// place must keep its assignment. The presses lead to the draw tasks, and the wheel's clicks
    /// to StopAnimation and ShowPrize.
    /// </summary>
    protected override void Build() => Children =
    [
        _frame = new ScreenFrame(
            this, Texts.LuckyDraw, new Purse("ticket", static profile => profile.luckyTicket) { Width = 150 }, Purse.Gold),
        new HorizontalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(Left, -148), Spacing = 20, Align = Anchor.Left, Stretch = false,
            Children =
            [
                _time = new TimeChip { Words = Ui.Texts.TimeLeft },
                new Label(Texts.BestPrize, Look.Caption with { Size = 20, Weight = 700, Color = Look.AmberLight }) { Wraps = false },
            ],
        },
        _thing = new ModelView
        {
            Anchor = Anchor.TopRight, Position = new(-40, -216), Size = new(600, 370), StandsBelow = true, Yaw = 142, Pitch = 9,
            CanTurn = true,
        },
        _picture = new Image
        {
            Anchor = Anchor.TopRight, Position = new(-120, -240), Size = new(330), StopsPointer = false, Active = false,
        },
        _best = new Label(Look.Title with { Size = 84, Weight = 900, Spacing = 0, Color = new(0xFFDD66), Shadow = new(0, 4) })
        {
            Anchor = Anchor.TopLeft, Position = new(Left - 2, -200), Size = new(620, 104), Wraps = false,
        },
        _bestNote = new Label(Look.Strong with { Weight = 400 })
        {
            Anchor = Anchor.TopLeft, Position = new(Left, -304), Size = new(240, 110), Align = Anchor.TopLeft,
        },
        new Panel(Look.Plate)
        {
            Anchor = Anchor.TopEdge, Margins = new(Left, 600, 40, 0), Height = 250, Children =
            [
                _drawn = new Label(Look.Strong with { Weight = 700 }) { Anchor = Anchor.TopLeft, Position = new(26, -18), Wraps = false },
                new Label(Texts.ExtraPrizes, Look.Small with { Size = 20 })
                {
                    Anchor = Anchor.TopRight, Position = new(-26, -24), Wraps = false,
                },
                _progress = new Meter { Anchor = Anchor.TopEdge, Margins = new(26, 72, 26, 0), Height = 14 },
                _extraItemList = new RowList<LuckyDrawItem>(static () => new LuckyDrawItem(), new HorizontalLayout { Spacing = 16 })
                {
                    // One row of equally growing items; the progress bar above it is matched to
                    // their places in RefreshExtraRewards.
                    Anchor = Anchor.BottomEdge, Margins = new(26, 0, 26, 22), Height = 122,
                },
            ],
        },
        _drawButtonTenTimes = new PriceButton("", Look.Plain)
        {
            Anchor = Anchor.BottomLeft, Position = new(Left, 40), Size = new(354, 160), Run = DrawTenTimesTask,
            Children = [_promoRight = new Ribbon()],
        },
        _drawButton = new MainButton(Texts.Draw) { Run = DrawOnceTask, Children = [_promoLeft = new Ribbon()] },
        _wheel = new DriveWheel
        {
            Anchor = Anchor.TopLeft, Pivot = new(0.5f, 0.5f), Position = new(500, -600), Size = new(838), Touched = StopAnimation,
            PrizeClicked = ShowPrize,
        },
    ];

    /// <summary>
    /// Leaves the number out for single or timed things: an amount of "1" gives just the name, "50"
    /// gives the number and the name.
    /// </summary>
    private static string NameOf(BundleItem thing) =>
        thing.Amount is "1" || thing.Duration.Length > 0 ? thing.Name : $"{thing.Amount} {thing.Name}";

    /// <summary>Shows the week's best prize: a pattern on the player's tank, a 3D crate, or a picture.</summary>
    private void ShowBest(LocalProfile profile)
    {
        // Prizes of equal rarity are settled by their order, the first one winning. The list must
        // not be empty.
        var best = App.ActivityData.CurrentluckDrawRewards!.MaxBy(static prize => prize.rarity)!;
        // Set before the early return, so the countdown follows the profile even when the best
        // prize is the same.
        _time.Until = profile.luckDrawStates.resetTime;
        // A prize that is already shown, or one with nothing in it to show, leaves the display
        // untouched.
        if (best == _shownBest || BundleItem.Of(best).FirstOrDefault() is not { } thing)
            return;
        _shownBest = best;
        // A pattern goes before a decal. The cast gives both lookups a common type; custom stays
        // null when the prize has neither.
        var custom = (TankCustomsData?)GameData.Current.Patterns.Get(best.patterns.FirstOrDefault())
            ?? GameData.Current.Decals.Get(best.decals.FirstOrDefault());
        (_best.Text, _bestNote.Text) =
            (NameOf(thing), custom == null ? Texts.OneOfEight : Texts.OnYourTank.GetLocalized($"{custom.Duration.TotalDays:0}"));
        // Has to come first: it removes the former model, and the tank may then take its place.
        // The flat picture at the end appears only if there is still no model.
        _thing.Model = App.Chests.Get(best.chests.FirstOrDefault()) is { } crate ? Host.Get<ModelKit>().MakeCrate(crate.Design) : null;
        if (custom != null && _thing.ShowOwnTank() != null)
        {
            var customs = _thing.Object.GetBelow<TankVisualCustoms>();
            // A decal is shown over the pattern the player already uses, while a pattern prize
            // replaces it for this view only.
            customs?.ApplyPattern((custom as TankPatternData)?.CreatePatternItem() ?? profile.EquippedPattern);
            customs?.ApplyDecal((custom as TankDecalData)?.CreateDecalItem());
        }
        (_picture.Picture, _picture.Active) = (thing.Picture, _thing.Model == null);
    }

    /// <summary>Arranges the rewards for the number of draws, and fits the progress bar to them.</summary>
    private void RefreshExtraRewards(LocalProfile profile)
    {
        // The gifts come sorted by target, and the search for the last reached one depends on
        // that.
        var (count, gifts) = (profile.luckDrawStates.count, LuckyDrawItem.FindGifts());
        _drawn.Text = Texts.Drawn.GetLocalized($"{count}");
        _extraItemList.Show(gifts, (item, gift) =>
        {
            // Equal growth gives the items equal widths, which the progress bar's calculation
            // assumes.
            item.Grow = 1;
            item.SetUp(gift, profile);
        });
        // -1 when no reward is reached yet.
        var reached = gifts.FindLastIndex(gift => LuckyDrawItem.TargetOf(gift) <= count);
        // The stretch the player is in, from the last reached target to the next one. The largest
        // int means that nothing is left to reach.
        var (from, to) = (reached < 0 ? 0 : LuckyDrawItem.TargetOf(gifts[reached]), reached + 1 < gifts.Count
            ? LuckyDrawItem.TargetOf(gifts[reached + 1])
            : int.MaxValue);
        // The next target is above the count and the last one is not, so the divisor is greater
        // than zero.
        var part = to == int.MaxValue ? 1 : (float)(count - from) / (to - from);
        // Each item covers an equal share of the bar, with its mark in the middle. With targets
        // 10, 20, 50 and 100 and 35 draws, the last reached index is 1 and half of the stretch is
        // done: (1 + 0.5 + 0.5) / 4 is 0.5. Without gifts the bar is empty, and after the last
        // target it is full.
        _progress.Value = gifts.Count == 0 ? 0
            : to == int.MaxValue ? 1
            : (reached + (reached < 0 ? 0.5f + (part / 2) : 0.5f) + (reached < 0 ? 0 : part)) / gifts.Count;
    }

    private void ShowPrices(LocalProfile profile)
    {
        var activity = App.ActivityData;
        // The label has to name the same payment that DrawOnceTask will choose.
        var type = TypeOf(profile);
        if (type == DRAW_TYPE_FREE)
            _drawButton.Note = Texts.FreeToday;
        else if (type == DRAW_TYPE_TICKET)
            _drawButton.ShowOther("ticket", $"{Rules.onceLuckyTicket}");
        else
            _drawButton.ShowPrice(Store.Currency.Hard, activity.LuckDrawOnceHardCurrency, Rules.onceHardCurrency);
        _drawButtonTenTimes.Verb = Texts.TenDraws.GetLocalized($"{Rules.tenTimesLuckDraw}");
        _drawButtonTenTimes.ShowPrice(Store.Currency.Hard, activity.LuckDrawTenHardCurrency, Rules.tenTimesHardCurrency);
        // A stored discount of 0.75 means a quarter off; without a sale the saving is 0.
        var saving = activity.IsLuckdrawSaleActivity ? 1 - activity.luckdrawSaleActivity!.discount : 0;
        // Only gold gets cheaper in a sale, so a free or ticket draw has no ribbon. Ten draws cost
        // gold in every case, so their ribbon needs no such test.
        _promoLeft.ShowDiscount(type == DRAW_TYPE_GOLD ? saving : 0);
        _promoRight.ShowDiscount(saving);
    }
}
