using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A dark row with a name, what else is to say about it, and at its right whatever belongs to it: a value, a switch, a
/// price, a button. With something to press at, the whole row is pressed.</summary>
public class InfoRow : Button
{
    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _ready = new(Look.GoodPlate with { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _chosen = new(Look.ChosenPlate with { Cut = Look.CutSmall }, Look.Ink);

    private readonly Image _icon;
    private readonly Label _title;
    private readonly Label _note;
    private readonly VerticalLayout _words;
    private Meter? _meter;
    private Label? _progress;

    public InfoRow(string title = "", string note = "", params Widget[] right) : base(_plain)
    {
        Height = 82;
        Components.Add(new HorizontalLayout { Padding = new(22, 8, 18, 8), Spacing = 18, Align = Anchor.Left });
        Children =
        [
            _icon = new Image { Width = 56, StopsPointer = false, Active = false },
            _words = new VerticalLayout
            {
                Grow = 1, Align = Anchor.Left, Spacing = -2,
                Children =
                [
                    _title = new Label(title, Look.Strong) { Wraps = false },
                    _note = new Label(note, Look.Small) { Wraps = false, Active = note.Length > 0 },
                ],
            },
            new HorizontalLayout { Spacing = 18, Align = Anchor.Right, Stretch = false, Children = right },
        ];
    }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary>A smaller line below the title.</summary>
    public string Note
    {
        get => _note.Text;
        set => (_note.Text, _note.Active) = (value, value.Length > 0);
    }

    public Picture? Icon
    {
        get => _icon.Picture;
        set => (_icon.Picture, _icon.Active) = (value, value != null);
    }

    /// <summary>Doesn't count now: its picture has no colours.</summary>
    public bool IsDimmed
    {
        get => _icon.Grey;
        set => (_icon.Grey, _icon.Alpha) = (value, value ? 0.6f : 1);
    }

    /// <summary>Something here waits to be taken.</summary>
    public bool IsReady
    {
        get => Style == _ready;
        set => Style = value ? _ready : _plain;
    }

    public bool IsChosen
    {
        get => Style == _chosen;
        set => Style = value ? _chosen : _plain;
    }

    /// <summary>Shows below the title how much there is of how much.</summary>
    public void ShowProgress(long value, long goal)
    {
        if (_meter == null)
        {
            _words.Spacing = 6;
            _words.Object.AddChild(new HorizontalLayout
            {
                Spacing = 18, Stretch = false, Align = Anchor.Left,
                Children =
                [
                    _meter = new Meter { Size = new(300, 14) },
                    _progress = new Label(Look.Strong with { Size = 21 }) { Wraps = false },
                ],
            }.Object);
        }
        _meter.Value = (float)value / Math.Max(1, goal);
        _meter.Color = value >= goal ? Look.Good : null;
        _progress!.Text = $"{value:N0} / {goal:N0}";
    }

    protected override bool IsLive => Clicked != null;

    /// <summary>Whether it leads somewhere; an arrow says so.</summary>
    public static Image MakeArrow() => new(Icons.Get("next")) { Size = new(40), StopsPointer = false };
}
