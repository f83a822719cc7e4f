/*
 * Draws a window of at most ten floor plates from the bottom up, with a marker that glides to the
 * current floor. Show stores the target floor and lays everything out; OnFrame then moves the
 * marker's fractional position towards that target and lays out again until it arrives. Arrange
 * does all the drawing from _floor, _top_ and _shown, and creates plates only when it first needs
 * them, so none exist before the first Show.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Ui;

namespace Duskroll.Events.Tower.Windows;

/// <summary>Vertical list of the tower's floors with the player's position. A tall tower scrolls.</summary>
public sealed class FloorStrip : Widget
{
    private const float Side = 56;
    private const float Step = 66;
    private const int MaxFloors = 10;

    /// <summary>Speed of the marker, in floors per second.</summary>
    private const float Speed = 2.5f;

    private static readonly PanelStyle _ahead = new(Look.Night.Fade(0.9f)) { Cut = Look.CutSmall, Border = 2, BorderColor = new(0x27323B) };
    private static readonly PanelStyle _passed = new(new(0x2C2215)) { Cut = Look.CutSmall, Border = 2, BorderColor = new(0x5A4422) };
    private static readonly PanelStyle _safe = Look.GoodPlate with { Cut = Look.CutSmall };
    private static readonly PanelStyle _top = Look.GoldPlate with { Cut = Look.CutSmall };
    private static readonly PanelStyle _own = new(Look.AmberLight, Look.AmberDark) { Cut = Look.CutSmall };

    /// <summary>
    /// Plates from the bottom up. They stand for positions, not floors: Arrange gives them new
    /// numbers when the list scrolls.
    /// </summary>
    private readonly List<(Panel Plate, Label Number, Image Sign)> _floors = [];
    private readonly Panel _marker = new(_own) { Anchor = Anchor.BottomLeft, Size = new(Side + 12, Side), StopsPointer = false };
    private readonly Label _number = new(Look.Strong with { Size = 24, Weight = 800, Color = Look.OnAmber })
    {
        Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
    };
    private int _top_ = 1;
    private int _floor = 1;
    /// <summary>
    /// Marker position in floors, fractional while it moves; _floor is where it is heading.
    /// </summary>
    private float _shown = 1;

    public FloorStrip()
    {
        Size = new(Side + 20, (Step * MaxFloors) - (Step - Side));
        _marker.Children = [_number];
        Children = [_marker];
    }

    /// <summary>Moves the marker to a floor; without animation when <paramref name="isThere"/>.</summary>
    public void Show(int floor, int floors, bool isThere = false)
    {
        (_floor, _top_) = (floor, floors);
        if (isThere)
            _shown = floor;
        Arrange();
    }

    protected override void OnFrame()
    {
        // Exact comparison works because MoveTowards stops on the target. One floor takes 0.4
        // seconds.
        if (_shown == _floor)
            return;
        _shown = Maths.MoveTowards(_shown, _floor, Clock.UnscaledDelta * Speed);
        Arrange();
    }

    private void Arrange()
    {
        var shown = Math.Min(_top_, MaxFloors);
        // Keeps five floors below the current one where possible. With 15 floors, floor 8 gives 3
        // to 12 and floor 14 gives 6 to 15. This follows the target, not _shown, so the list jumps
        // at once and the marker climbs after it.
        var first = Math.Clamp(_floor - (MaxFloors / 2), 1, _top_ - shown + 1);
        while (_floors.Count < shown)
        {
            var (number, sign) = (new Label(Look.Strong with { Size = 20, Weight = 700 })
            {
                Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
            }, new Image { Size = new(34), StopsPointer = false });
            var plate = new Panel(_ahead)
            {
                Anchor = Anchor.BottomLeft, Position = new(0, _floors.Count * Step), Size = new(Side), StopsPointer = false,
                Children = [sign, number],
            };
            _floors.Add((plate, number, sign));
            Object.AddChild(plate.Object);
            // The new plate was added after the marker, which must be last again to stay in front.
            _marker.Object.SiblingIndex = int.MaxValue;
        }
        for (var i = 0; i < shown; i++)
        {
            var (floor, (plate, number, sign)) = (first + i, _floors[i]);
            var (isTop, isSafe) = (floor == _top_, App.ActivityData.fortuneTowerConfig?.IsRich(floor) == true);
            // The top wins over a safe floor, and that over a passed one.
            plate.Style = isTop ? _top : isSafe ? _safe : floor < _floor ? _passed : _ahead;
            (sign.Active, sign.Picture, sign.Color) =
                (isTop || isSafe, Icons.Get(isTop ? "best" : "shield"), isTop ? Look.Gold : Look.Good);
            (number.Text, number.Color) = (isTop ? "" : $"{floor}", isSafe ? Look.Night : floor < _floor ? Look.AmberLight : Look.Muted);
            number.Style = number.Style with { Size = isSafe ? 16 : 20 };
        }
        (_marker.Position, _number.Text) = (new(0, (_shown - first) * Step), $"{(int)MathF.Round(_shown)}");
    }
}
