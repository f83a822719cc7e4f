using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Card that is filled by a picture, with the title on a dark gradient. The selected card is framed and brighter.</summary>
public class Poster : WaitButton
{
    private static readonly ButtonStyle _style = new(Look.Plate, Look.Ink);
    private static readonly PanelStyle _shade = new(Look.Night.Fade(0), Look.Night.Fade(0.85f)) { Cut = Look.Cut };
    private static readonly PanelStyle _frame = new(Color.Clear) { Cut = Look.Cut, Border = 2, BorderColor = Look.Line };
    private static readonly PanelStyle _chosenFrame = _frame with { Border = 5, BorderColor = Look.Amber };

    private readonly Label _title;
    private readonly Label _note;
    private readonly Image _lock;

    public Poster(Picture picture, string title, string note = "") : base("", _style)
    {
        Picture = picture;
        Size = new(341, 200);
        Children =
        [
            new VerticalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(24, 0, 24, 18), Spacing = 2,
                Children =
                [
                    _title = new Label(title, Look.Heading with { Shadow = new(0, 3) }) { Wraps = false },
                    _note = new Label(note, Look.Body) { Active = note.Length > 0 },
                ],
            },
            _lock = new Image(Icons.Get("lock")) { Size = new(96), Position = new(0, 30), StopsPointer = false, Active = false },
            Time = new TimeChip { Anchor = Anchor.TopRight, Position = new(-16, -16), Active = false },
            Badge = new AlertBadge(),
        ];
    }

    public Picture Picture { get; set => SetPainted(ref field, value); }

    /// <summary>Remaining time; visible once it is set.</summary>
    public TimeChip Time { get; }

    public AlertBadge Badge { get; }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    public string Note
    {
        get => _note.Text;
        set => (_note.Text, _note.Active) = (value, value.Length > 0);
    }

    /// <summary>Tint of the picture while the card isn't selected.</summary>
    public Color RestingLight { get; init; } = new(0.8f, 0.8f, 0.8f);

    /// <summary>Vertical position in the picture, from 0 to 1, that stays visible when the card is low.</summary>
    public float Focus { get; init; } = 0.5f;

    public bool IsChosen { get; set => SetPainted(ref field, value); }

    /// <summary>Whether it is locked; the note then tells how to unlock it.</summary>
    public bool IsLocked
    {
        get => _lock.Active;
        set
        {
            _lock.Active = value;
            Repaint();
        }
    }

    protected override void OnResized()
    {
        _title.Style = _title.Style with { Size = Math.Clamp(MathF.Min(Height * 0.13f, Width * 0.085f), 26, 44), Capitals = Height > 280 };
        Time.IsSmall = Height < 190;
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        var light = IsChosen || IsHovered ? Color.White : RestingLight;
        var tint = IsLocked ? new(light.R * 0.45f, light.G * 0.55f, light.B * 0.65f) : light;
        painter.PictureInCut(Rect, Look.Cut, Picture, tint, Focus);
        // Two overlapping gradients: soft at the top and dark behind the text.
        painter.Panel(Rect with { Height = MathF.Min(Rect.Height, 70 + (Rect.Height * 0.4f)) }, _shade);
        painter.Panel(Rect with { Height = MathF.Min(Rect.Height, 36 + (Rect.Height * 0.3f)) }, _shade);
        painter.Panel(Rect, IsChosen ? _chosenFrame : _frame);
    }
}
