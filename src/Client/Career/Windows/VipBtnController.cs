/*
 * Shows one VIP level as a button with a star, its number, its points and a line on how the player
 * stands to it. The constructor sets what belongs to the level and stays the same. Show sets what
 * depends on the player and the selection, and can be repeated after each change because it
 * assigns all of it anew. The window that owns the button gives it its position and click action.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>A VIP level with the points it needs.</summary>
public sealed class VipBtnController : Button
{
    private const float Rise = 20;

    private static readonly Vector2 _size = new(152, 159);
    private static readonly ButtonStyle _plain = new(Look.Plate, Look.Ink);
    private static readonly ButtonStyle _own = new(Look.Plate with { BorderColor = Look.Gold, Border = 3 }, Look.Ink);
    private static readonly ButtonStyle _selected = new(Look.ChosenPlate, Look.Ink);

    private readonly Image _star;
    private readonly Label _number;
    private readonly Label _points;
    private readonly Label _state;

    public VipBtnController(VipLevelData level) : base(_plain)
    {
        Data = level;
        (Anchor, Size) = (Anchor.BottomLeft, _size);
        Children =
        [
            _star = new Image(Icons.Get("star")) { Anchor = Anchor.Top, Position = new(0, -12), Size = new(74), StopsPointer = false },
            _number = new Label($"{level.VipLevel}", Look.Strong with { Size = 28, Weight = 900 })
            {
                Anchor = Anchor.Top, Position = new(0, -29), Size = new(74, 40), Align = Anchor.Centre, Wraps = false,
            },
            _points = new Label($"{level.VipPointsNeeded:N0}", Look.Strong with { Size = 24, Weight = 700 })
            {
                Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 38), Height = 32, Align = Anchor.Centre, Wraps = false,
            },
            _state = new Label(Look.Small with { Weight = 600 })
            {
                Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 12), Height = 26, Align = Anchor.Centre, Wraps = false,
            },
        ];
    }

    public VipLevelData Data { get; }

    /// <summary>Raises the selected level; the player's own has a golden border.</summary>
    public void Show(LocalProfile profile, VipLevelData chosen)
    {
        // Reached includes the player's own level, so the state text below has to test for the own
        // level first.
        var (isOwn, isReached, isChosen) = (profile.VipLevel == Data, profile.VipLevel >= Data, Data == chosen);
        // Selection wins over ownership: the player's own level loses its golden border while it
        // is selected.
        Style = isChosen ? _selected : isOwn ? _own : _plain;
        // Computed from the fixed base size, so repeated calls don't add up: a selected button is
        // 159 + 20 = 179 high, the others 159.
        Size = _size + new Vector2(0, isChosen ? Rise : 0);
        _star.Color = isReached || isChosen ? Look.Gold : Look.Line;
        _number.Color = isReached || isChosen ? Look.OnGold : Look.Night;
        _points.Color = isReached || isChosen ? Look.Ink : Look.Muted;
        (_state.Text, _state.Color) =
            (isOwn ? Texts.You : isReached ? Texts.YouHadIt : Events.Texts.Points, isOwn ? Look.Gold : Look.Muted);
    }
}
