/*
 * Builds and arranges the check-in window: a row of seven days and a full-week card, with the
 * extra row below in the same columns. Build creates the widgets, SetUpRewards fills them from the
 * calendar, and Arrange computes every card's place from the window's size, the visibility of the
 * extra card's panel and the unfolding animation. The animation lives in _wide, the enlarged
 * column, and _unfolded, its progress from 0 to 1; setting _unfolded to 0 restarts it, and OnFrame
 * carries it on to 1.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class SevenDayCheckIn
{
    private const float Left = 40;
    private const float Gap = 14;
    private const float DayTop = 204;
    private const float DayWidth = 170;
    internal const float DayHeight = 456;
    private const float PackWidth = 302;
    private const float ExtraTop = 690;
    private const float ExtraHeight = 160;
    private const float ExtraGap = 46;

    /// <summary>Fraction of a tall window's extra height that goes to the row of days.</summary>
    private const float DayPart = 0.75f;

    /// <summary>Size of the card with today's reward, which is larger than the others.</summary>
    private const float UnfoldedWidth = 250;
    /// <summary>
    /// The enlarged card grows 52 upwards and 20 downwards. At the reference height it ends at 204
    /// - 52 + 456 + 72 = 680, just short of the extra row at ExtraTop, 690.
    /// </summary>
    private const float UnfoldedAbove = 52;
    private const float UnfoldedBelow = 20;
    private const float UnfoldTime = 0.25f;
    private const float FirstSpring = 0.3f;
    private const float NextSpring = 0.05f;

    private readonly SevenDayCheckInItem[] _itemList = new SevenDayCheckInItem[Days];
    private readonly SevenDayCheckInItem[] _extraItemList = new SevenDayCheckInItem[Days];
    private SevenDayBigPackItem _bigPackItem = null!;
    private SevenDayBigPackItem _extraBigPackItem = null!;
    private TimeChip _endTime = null!;
    private ScreenFrame _frame = null!;
    private Panel _extraCard = null!;
    private PriceButton _extraCardButton = null!;
    /// <summary>
    /// Column to enlarge: 0 to 6 for a day, 7 for the full-week card. Other values enlarge none.
    /// </summary>
    private int _wide;
    private float _unfolded;

    private static Email.Annex FullWeek => FullWeekOf(isExtra: false);

    /// <summary>
    /// Entry 0 is the normal row's reward and entry 1 the extra row's. Missing data gives an empty
    /// annex, so callers get no null.
    /// </summary>
    internal static Email.Annex FullWeekOf(bool isExtra) =>
        App.ActivityData.newCheckInRewards?.bigRewards?.rewards?.ElementAtOrDefault(isExtra ? 1 : 0) ?? new();

    protected override void Build()
    {
        // The items have to exist before Children is set, because the list below copies them out
        // of the arrays.
        for (var day = 0; day < Days; day++)
            (_itemList[day], _extraItemList[day]) = (new(this, isExtra: false), new(this, isExtra: true));
        Children =
        [
            _frame = new ScreenFrame(this, Texts.SevenDays, Purse.Silver, Purse.Gold),
            new HorizontalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(Left, -94), Spacing = 16, Align = Anchor.Left, Stretch = false,
                Children =
                [
                    _endTime = new TimeChip { Words = Ui.Texts.TimeLeft },
                    new SmallButton(Texts.Rules) { Width = 120, Height = 50, Clicked = ShowDescription },
                ],
            },
            .. _itemList, _bigPackItem = new SevenDayBigPackItem(this, isExtra: false),
            .. _extraItemList, _extraBigPackItem = new SevenDayBigPackItem(this, isExtra: true),
            _extraCard = new Panel(Look.GoldPlate)
            {
                Anchor = Anchor.BottomEdge, Margins = new(Left, 0, Left, 64), Height = 120, Children =
                [
                    new Label(Texts.ExtraCard, Look.Title with { Size = 34, Color = Look.Gold })
                    {
                        Anchor = Anchor.TopLeft, Position = new(32, -20), Size = new(900, 46), Wraps = false,
                    },
                    new Label(Texts.ExtraCardNote, Look.Body)
                    {
                        Anchor = Anchor.TopLeft, Position = new(32, -66), Size = new(1300, 34), Wraps = false,
                    },
                    _extraCardButton = new PriceButton("", Look.Premium)
                    {
                        Anchor = Anchor.Right, Position = new(-18, 0), Size = new(300, 88), Clicked = ExtraCardClickHandler,
                    },
                ],
            },
        ];
        Arrange();
    }

    protected override void OnFrame()
    {
        // Once unfolded, frames cost no layout work; resizing and new data call Arrange
        // themselves.
        if (_unfolded >= 1)
            return;
        // Capped at 1, since a long frame would overshoot. A frame of 0.05 adds 0.05 / 0.25 = 0.2,
        // so five such frames finish it.
        _unfolded = MathF.Min(1, _unfolded + (Clock.UnscaledDelta / UnfoldTime));
        Arrange();
    }

    /// <summary>
    /// Expects exactly seven rewards in both rows, which Refresh checks before calling; a shorter
    /// list would throw in the loop.
    /// </summary>
    private void SetUpRewards(NewCheckInEvent calendar)
    {
        _frame.Bar.ShowPlayer(App.UserProfile!);
        _endTime.Until = calendar.endDate;
        var (collected, extraCollected) = (calendar.collectedList ?? [], calendar.extraCollectedList ?? []);
        for (var day = 0; day < Days; day++)
        {
            var (picture, title) = GetTitleAndImage(calendar.rewards![day]);
            _itemList[day].SetUp(picture, title, collected.Contains(day), day, calendar, calendar.rewards[day]);
            (picture, title) = GetTitleAndImage(calendar.extraRewards![day]);
            _extraItemList[day].SetUp(picture, title, extraCollected.Contains(day), day, calendar, calendar.extraRewards[day]);
        }
        _bigPackItem.SetUp(calendar.bigRewardCollected, collected.Count >= Days, calendar);
        _extraBigPackItem.SetUp(calendar.extraBigRewardCollected, extraCollected.Count >= Days, calendar);
        // Must precede Arrange, which hands the panel's space to the rows when it is hidden.
        _extraCard.Active = !calendar.hasExtraRewards;
        if (BuyExtraSevenDayCheckinWindow.Pack is { } pack)
            _extraCardButton.ShowPriceOf(pack.CreatePackItem());
        // The reward for a full week is enlarged after the last day.
        var wide = CanShowExtraReward && !calendar.bigRewardCollected ? Days : calendar.currentNumber;
        // Restarts the unfolding only when another column is due, so an ordinary refresh doesn't
        // replay it.
        if (wide != _wide)
            (_wide, _unfolded) = (wide, 0);
        // Needed even if the column stays the same, because the panel may just have appeared or
        // gone.
        Arrange();
    }

    protected override void OnResized() => Arrange();

    /// <summary>Arranges the cards; they share the extra space of a large window.</summary>
    private void Arrange()
    {
        // Eases out: progress 0.5 already gives 0.5 * 1.5 = 0.75, and 1 gives exactly 1.
        var (x, unfolded) = (Left, _unfolded * (2 - _unfolded));
        // Extra width for each of the eight columns. The fixed parts add up to 80 + 1288 + 302 +
        // 250 = 1920, so a width of 2080 leaves 160, or 20 each. The enlarged card's 250 is always
        // set aside, so the other cards keep their widths during the unfolding.
        var more = MathF.Max(0, (Width - (2 * Left) - (Days * (DayWidth + Gap)) - PackWidth - UnfoldedWidth) / (Days + 1));
        // Extra height for both rows. Hiding the panel frees 120 + 46 = 166, of which the days get
        // 124.5 and the extra row 41.5; the extra row also moves down by the days' share.
        var higher = MathF.Max(0, Height - Canvas.Reference.Y) + (_extraCard.Active ? 0 : _extraCard.Height + ExtraGap);
        for (var i = 0; i <= Days; i++)
        {
            var (day, extra) = i < Days ? ((Widget)_itemList[i], (Widget)_extraItemList[i]) : (_bigPackItem, _extraBigPackItem);
            var part = i == _wide ? unfolded : 0;
            var width = (i < Days ? DayWidth : PackWidth) + more + (UnfoldedWidth * part);
            (day.Anchor, day.Position, day.Size) =
                (Anchor.TopLeft, new(x, (UnfoldedAbove * part) - DayTop), new(
                    width, DayHeight + (DayPart * higher) + ((UnfoldedAbove + UnfoldedBelow) * part)));
            (extra.Anchor, extra.Position, extra.Size) = (
                Anchor.TopLeft, new(x, -ExtraTop - (DayPart * higher)), new(width, ExtraHeight + ((1 - DayPart) * higher)));
            // Uses the width with its unfolding part, so the columns to the right slide along as
            // the card grows.
            x += width + Gap;
        }
    }

    /// <summary>
    /// Refresh calls this when the extra card has been gained while the window is open. Tiles open
    /// from left to right, days after 0.3 to 0.6 and the full-week tile last, after 0.65.
    /// </summary>
    private void SpringOpen()
    {
        for (var day = 0; day < Days; day++)
            _extraItemList[day].SpringOpen(FirstSpring + (day * NextSpring));
        _extraBigPackItem.SpringOpen(FirstSpring + (Days * NextSpring));
    }
}
