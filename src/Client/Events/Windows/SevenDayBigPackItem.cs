/*
 * Shows the reward for a full week of check-ins in one of two forms, chosen once in the
 * constructor. The normal row gets a large card with a picture, a button and a stroke for each
 * day; the extra row gets a single RewardTile. SetUp must be called after each change of the
 * calendar, since it sets everything that depends on it. Claims go back to the SevenDayCheckIn
 * window, which talks to the server.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Reward for a full week. Marks below show which days were collected or missed.</summary>
public sealed class SevenDayBigPackItem : Widget
{
    private static readonly PanelStyle _usual = Look.GoldPlate with { Cut = Look.CutLarge };
    private static readonly PanelStyle _ready = Look.GoodPlate with { Cut = Look.CutLarge };

    /// <summary>
    /// Set only for the extra row, so a null test on it tells the two forms apart throughout the
    /// class.
    /// </summary>
    private readonly RewardTile? _tile;
    private readonly SevenDayCheckIn _sevenDayCheckIn;
    private readonly Panel _card = new(_usual) { Anchor = Anchor.Fill };
    private readonly Image _picture = new() { Anchor = Anchor.Fill, Margins = new(40, 74, 40, 156), StopsPointer = false };
    private readonly Label _name = new(Look.Heading with { Size = 28 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(10, 0, 10, 110), Height = 40, Align = Anchor.Centre, Wraps = false,
    };
    private readonly Strokes _strokes = new() { Anchor = Anchor.BottomEdge, Margins = new(32, 0, 32, 56), Height = 15 };
    private readonly Image _collected = new(Icons.Get("tick"))
    {
        Size = new(160), Position = new(0, 30), Color = Look.Good, StopsPointer = false,
    };
    private readonly WaitButton _getButton = new(Ui.Texts.Collect, Look.Claim)
    {
        Anchor = Anchor.BottomEdge, Margins = new(3, 0, 3, 3), Height = 90, TakesEnter = true,
    };

    public SevenDayBigPackItem(SevenDayCheckIn sevenDayCheckIn, bool isExtra)
    {
        _sevenDayCheckIn = sevenDayCheckIn;
        if (isExtra)
        {
            // The extra form ends here: the card's widgets exist as fields but are never attached,
            // so SetUp must return before it touches them.
            Children = [_tile = new RewardTile { Anchor = Anchor.Fill, Margins = new(0) }];
            return;
        }
        _getButton.Run = () => _sevenDayCheckIn.GetBigReward(isExtra: false);
        Children = [_card];
        _card.Children =
        [
            new Label(Texts.AllSeven, Look.Title with { Size = 24, Color = Look.AmberLight })
            {
                Anchor = Anchor.TopEdge, Margins = new(0, 22, 0, 0), Height = 44, Align = Anchor.Centre, Wraps = false,
            },
            _picture, _collected, _name, _strokes, _getButton,
        ];
    }

    public void SetUp(bool collected, bool canGetPack, NewCheckInEvent calendar)
    {
        var (picture, title) = SevenDayCheckIn.GetTitleAndImage(SevenDayCheckIn.FullWeekOf(_tile != null));
        // The caller passes canGetPack as true once all days are collected, and it stays true
        // after the claim, so collected has to rule it out.
        var isReady = canGetPack && !collected;
        if (_tile != null)
        {
            _tile.Show(new(picture ?? Icons.Get("gold"), title));
            // The order decides: a taken reward shows as Taken whatever else holds, then a missing
            // extra card locks the tile, and only then does readiness count.
            _tile.State = collected ? RewardTile.Stage.Taken : !calendar.hasExtraRewards ? RewardTile.Stage.Locked
                : isReady ? RewardTile.Stage.Ready
                : RewardTile.Stage.Coming;
            // Null unless the reward can be claimed now, so an earlier calendar's claim can't
            // linger on the tile.
            _tile.Run = isReady && calendar.hasExtraRewards ? () => _sevenDayCheckIn.GetBigReward(isExtra: true) : null;
            _tile.Clicked = _tile.State == RewardTile.Stage.Locked ? SevenDayCheckIn.ExtraCardClickHandler : null;
            return;
        }
        _card.Style = isReady ? _ready : _usual;
        (_picture.Picture, _picture.Alpha) = (picture, collected ? 0.35f : 1);
        // Prefers the name of the bundle's first item, because title may be a mere amount such as
        // "x5".
        _name.Text = BundleItem.Of(SevenDayCheckIn.FullWeekOf(isExtra: false)).FirstOrDefault()?.Name ?? title;
        (_collected.Active, _getButton.Active, _strokes.Active) = (collected, isReady, !isReady);
        _strokes.Show(calendar);
        // Lifts the name by 8 while the button, which is taller than the strokes it replaces, is
        // showing.
        _name.Margins = new(10, 0, 10, isReady ? 118 : 110);
    }

    internal void SpringOpen(float delay) => _tile?.SpringOpen(delay);

    private sealed class Strokes : Widget
    {
        private const float Gap = 7;

        private static readonly PanelStyle _stroke = new(Color.White) { Radius = 2 };

        private readonly Color[] _colors = new Color[SevenDayCheckIn.Days];

        public void Show(NewCheckInEvent calendar)
        {
            // Days count from 0. With currentNumber 3 and days 0 and 1 collected, strokes 0 and 1
            // are amber, 2 is marked as missed, and 3 to 6 stay neutral, as today isn't missed
            // yet.
            for (var day = 0; day < _colors.Length; day++)
                _colors[day] = calendar.collectedList?.Contains(day) == true ? Look.Amber
                    : day < calendar.currentNumber ? Look.Bad
                    : Look.Groove;
            Repaint();
        }

        protected override void Paint(Painter painter)
        {
            // Step from one stroke to the next, gap included. Adding one Gap first makes up for
            // the last stroke having none after it: a width of 238 gives (238 + 7) / 7 = 35, so
            // strokes are 28 wide and the last ends at 6 * 35 + 28 = 238.
            var width = (Rect.Width + Gap) / _colors.Length;
            for (var i = 0; i < _colors.Length; i++)
                painter.Panel(new(Rect.X + (i * width), Rect.Y, width - Gap, Rect.Height), _stroke, _colors[i]);
        }
    }
}
