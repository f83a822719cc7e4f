using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Frame of a limited offer: the items in front of an evening sky, with title, remaining time, contents and price.</summary>
public sealed class OfferFrame : Panel
{
    private static readonly Picture _dusk = new("effects/dusk");
    private static readonly PanelStyle _edge = Look.Window with { Top = Color.Clear, Bottom = Color.Clear, Shadow = 0 };

    private readonly Label _title;
    private readonly Label _note;

    public OfferFrame(Window window, string title, string note = "") : base(Look.Window)
    {
        window.CoversGround = true;
        Components.Add(new Backdrop());
        Size = new(1460, 840);
        Children =
        [
            Stage = new Widget { Anchor = Anchor.Fill, Margins = new(44, 120, 44, 270) },
            _title = new Label(title, Look.Title with { Size = 60, Weight = 900, Shadow = new(0, 4) })
            {
                Anchor = Anchor.TopLeft, Position = new(44, -30), Size = new(960, 70), Wraps = false,
            },
            _note = new Label(note, Look.Strong with { Size = 24, Shadow = new(0, 2) })
            {
                Anchor = Anchor.TopLeft, Position = new(44, -102), Size = new(960, 34), Wraps = false,
            },
            Time = new TimeChip
            {
                Anchor = Anchor.TopRight, Position = new(-100, -20), Height = Look.Touch, Words = Texts.TimeLeft, Active = false,
            },
            Contents = new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(44, 0, 44, 144), Height = 118, Spacing = 16, Align = Anchor.Centre,
            },
            Actions = new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(44, 0, 44, 28), Height = 94, Spacing = 30, Align = Anchor.Centre,
            },
            new CloseButton { Clicked = window.Back },
        ];
    }

    /// <summary>Background picture.</summary>
    public Picture Picture { get; init; } = _dusk;

    /// <summary>Container for the offered items.</summary>
    public Widget Stage { get; }

    /// <summary>Remaining time; visible once it is set.</summary>
    public TimeChip Time { get; }

    /// <summary>Contents of the offer, as <see cref="GainTile"/>.</summary>
    public HorizontalLayout Contents { get; }

    public HorizontalLayout Actions { get; }

    /// <summary>Terms of the purchase, shown on both sides of the actions.</summary>
    public Widget? Terms
    {
        get;
        init
        {
            field = value;
            if (value != null)
                Object.AddChild(value.Object);
        }
    }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    public string Note
    {
        get => _note.Text;
        set => _note.Text = value;
    }

    /// <summary>Whether the offer has expired, which darkens the picture.</summary>
    public bool IsOver { get; set => SetPainted(ref field, value); }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        painter.PictureInCut(Rect, Look.CutLarge, Picture, IsOver ? new(0.35f, 0.4f, 0.45f) : Color.White);
        painter.Panel(Rect, _edge);
    }
}
