/*
 * Shows one day of a seven-day check-in, either as a card with buttons or as a single reward tile;
 * the constructor picks the form for good. SetUp works out from the day's index and the calendar
 * whether the day is collected, today, missed or still to come, and sets texts, style and visible
 * parts to match. Arrange then places the card's parts, reading what SetUp left in the widgets and
 * in _hasHeap, so it has to come last. OnResized runs it again. Claims go back to the
 * SevenDayCheckIn that was passed in.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>A day of the weekly check-in: a card in the first row, a tile in the second. Today's card is wider and shows a 3D
/// model.</summary>
public sealed class SevenDayCheckInItem : Widget
{
    private const float WideFrom = 300;

    private static readonly PanelStyle _plain = Look.Plate with { Cut = Look.CutLarge };
    private static readonly PanelStyle _missed = Look.GoldPlate with { Cut = Look.CutLarge };
    private static readonly PanelStyle _today = Look.ChosenPlate with { Cut = Look.CutLarge };

    private readonly SevenDayCheckIn _sevenDayCheckIn;
    private readonly bool _isExtra;
    /// <summary>
    /// Null for a card; SetUp and SpringOpen tell the two forms apart by it.
    /// </summary>
    private readonly RewardTile? _tile;
    private readonly Panel _card = new(_plain) { Anchor = Anchor.Fill };
    private readonly Label _dayText = new(Look.Title with { Size = 24 }) { Anchor = Anchor.TopEdge, Align = Anchor.Centre, Wraps = false };
    private readonly Label _notCollected = new(Texts.Missed, Look.Strong with { Size = 19, Color = Look.Bad })
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 62, 0, 0), Height = 28, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _icon = new() { Anchor = Anchor.Fill, StopsPointer = false };
    private readonly ModelView _heap = new() { Anchor = Anchor.Fill, Pitch = 16, StopsPointer = false };
    private readonly Image _collected = new(Icons.Get("tick")) { Color = Look.Good, StopsPointer = false };
    private readonly Label _titleOrNumber = new(Look.Value) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };
    private readonly Label _note = new(Look.Note) { Anchor = Anchor.BottomEdge, Align = Anchor.Centre, Wraps = false };
    private readonly WaitButton _checkinButton = new(Ui.Texts.Collect, Look.Claim)
    {
        Anchor = Anchor.BottomEdge, Margins = new(3, 0, 3, 3), Height = 90, TakesEnter = true,
    };
    private readonly PriceButton _checkAgainButton = new("", Look.Premium)
    {
        Anchor = Anchor.BottomEdge, Margins = new(3, 0, 3, 3), Height = 64,
    };
    /// <summary>
    /// Zero-based day. The click handlers read it when they run, so they follow the latest SetUp.
    /// </summary>
    private int _index;
    private string _things = "";
    private bool _hasHeap;

    public SevenDayCheckInItem(SevenDayCheckIn sevenDayCheckIn, bool isExtra)
    {
        (_sevenDayCheckIn, _isExtra) = (sevenDayCheckIn, isExtra);
        // In this form only the tile is attached. The card's widgets exist but have no parent and
        // no handlers, which is why SetUp and Arrange leave early.
        if (isExtra)
        {
            Children = [_tile = new RewardTile { Anchor = Anchor.Fill, Margins = new(0) }];
            return;
        }
        _checkinButton.Run = _sevenDayCheckIn.GetNewCheckin;
        _checkAgainButton.Run = () => _sevenDayCheckIn.GetFillCheck(_index);
        Children = [_card];
        _card.Children = [_dayText, _notCollected, _icon, _heap, _collected, _titleOrNumber, _note, _checkinButton, _checkAgainButton];
    }

    public void SetUp(Picture? image, string title, bool collected, int index, NewCheckInEvent calendar, Email.Annex reward)
    {
        // Set before the tile branch returns, because the tile's claim handler reads it too.
        _index = index;
        // With currentNumber 3 and nothing collected, index 1 is open but not today, so it counts
        // as missed; index 3 is open and today; index 4 is not open yet.
        var (isToday, isOpen) = (index == calendar.currentNumber, !collected && index <= calendar.currentNumber);
        if (_tile != null)
        {
            SetUpTile(_tile, image, title, collected, isOpen, calendar);
            return;
        }
        var isMissed = isOpen && !isToday;
        (_dayText.Text, _icon.Picture, _titleOrNumber.Text) = (Texts.DayX.GetLocalized($"{index + 1}"), image, title);
        _things = string.Join(" + ", BundleItem.Of(reward).Select(static thing => thing.Name));
        _card.Style = isToday ? _today : isMissed ? _missed : _plain;
        (_notCollected.Active, _collected.Active) = (isMissed, collected);
        (_checkinButton.Active, _checkAgainButton.Active) = (isToday && isOpen, isMissed);
        if (isMissed)
            ShowPrice(SevenDayCheckIn.PriceOfMissedDay(calendar));
        // Once collected, today, tomorrow and missed are ruled out, only days at least two ahead
        // remain: index 6 with currentNumber 3 gives 3.
        _note.Text = collected ? Ui.Texts.Taken : isToday ? _things : index == calendar.currentNumber + 1 ? Texts.Tomorrow
            : isMissed ? ""
            : Texts.InDays.GetLocalized($"{index - calendar.currentNumber}");
        // Must precede Arrange, which needs the new _hasHeap to choose between icon and model.
        ShowHeap(isToday && !collected, reward);
        Arrange();
    }

    internal void SpringOpen(float delay) => _tile?.SpringOpen(delay);

    protected override void OnResized() => Arrange();

    private void SetUpTile(RewardTile tile, Picture? image, string title, bool collected, bool isOpen, NewCheckInEvent calendar)
    {
        tile.Show(new(image ?? Icons.Get("gold"), title));
        // The first match wins: a collected day stays Taken even without hasExtraRewards, and a
        // locked one is never Ready. As isOpen includes earlier days, a missed extra reward can
        // still be claimed.
        tile.State = collected ? RewardTile.Stage.Taken : !calendar.hasExtraRewards ? RewardTile.Stage.Locked
            : isOpen ? RewardTile.Stage.Ready
            : RewardTile.Stage.Coming;
        tile.Run = tile.State == RewardTile.Stage.Ready ? () => _sevenDayCheckIn.GetFillExtraCheck(_index) : null;
        tile.Clicked = tile.State == RewardTile.Stage.Locked ? SevenDayCheckIn.ExtraCardClickHandler : null;
    }

    private void ShowPrice(int price)
    {
        _checkAgainButton.Style = price > 0 ? Look.Premium : Look.Claim;
        if (price > 0)
            _checkAgainButton.ShowPrice(Store.Currency.Hard, price);
        else
            (_checkAgainButton.Verb, _checkAgainButton.Note) = ("", Texts.Free);
    }

    private void ShowHeap(bool isWanted, Email.Annex reward)
    {
        // The "or" joins the two patterns, so isWanted applies to both currencies.
        _hasHeap = isWanted && reward is { softCurrency: > 0 } or { hardCurrency: > 0 };
        _heap.Active = _hasHeap;
        // The model is built on first need and kept for later calls. Silver wins when the reward
        // holds both currencies.
        if (_hasHeap && _heap.Model == null)
            _heap.Model = reward.softCurrency > 0
                ? Host.Get<ModelKit>().MakeSilver(new(1, 0.8f), 0.5f)
                : Host.Get<ModelKit>().MakeGold(new(1, 0.8f), 0.5f);
    }

    /// <summary>Adapts the layout to the card's width.</summary>
    private void Arrange()
    {
        if (_isExtra)
            return;
        // The width alone decides, not whether the day is today; exactly 300 is still narrow.
        var (isWide, height) = (Width > WideFrom, Height);
        // Equals the height of _checkinButton. While that button shows, the wide icon's bottom
        // margin grows from 190 to 280, and title and note move up by the same 90.
        var foot = _checkinButton.Active ? 90 : 0;
        // Centres the reward in a tall card.
        var down = (height - SevenDayCheckIn.DayHeight) / 2;
        (_dayText.Margins, _dayText.Height, _dayText.Style) =
            (new(0, isWide ? 30 : 22, 0, 0), 44, _dayText.Style with { Size = isWide ? 38 : 24 });
        _dayText.Color = isWide ? Look.Ink : Look.Muted;
        // Exactly one of icon and model is visible. This overrides what ShowHeap set, so a narrow
        // card shows the icon even when it has a model.
        _icon.Active = !(_hasHeap && isWide);
        _heap.Active = _hasHeap && isWide;
        // In a narrow card the margins leave height - (120 + down) - (height - 290 - down) = 170
        // for the icon, whatever the height. Its middle lies 120 + 85 = 205 below the top, plus
        // down, which is where the tick's 205 comes from.
        _icon.Margins = isWide ? new(80, 100, 80, 190 + foot) : new(30, 120 + down, 30, height - 290 - down);
        _icon.Alpha = _collected.Active ? 0.35f : 1;
        _heap.Margins = new(10, 74, 10, 172 + foot);
        (_collected.Size, _collected.Position) = (new(isWide ? 170 : 96), new(0, isWide ? 40 : (height / 2) - 205 - down));
        // With its height of 48, the narrow title spans 300 + down to 348 + down from the top, 10
        // below the icon. Change these numbers together with the icon's margins.
        _titleOrNumber.Margins = isWide ? new(10, 0, 10, 86 + foot) : new(6, 0, 6, height - 348 - down);
        (_titleOrNumber.Height, _titleOrNumber.Style) =
            (isWide ? 92 : 48, _titleOrNumber.Style with { Size = isWide ? 76 : 34, Weight = 800 });
        _titleOrNumber.Color = _collected.Active && !isWide ? Look.Muted : Look.Ink;
        _note.Margins = isWide ? new(14, 0, 14, 44 + foot) : new(4, 0, 4, 40);
        (_note.Height, _note.Style) = isWide ? (34, Look.Strong with { Size = 22 }) : (30, Look.Small with { Size = 20, Weight = 600 });
    }
}
