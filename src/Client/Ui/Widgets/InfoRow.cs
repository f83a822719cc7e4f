using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A dark row with a name, what else is to say about it, and at its right whatever belongs to it: a value, a switch, a
/// price, a button. With something to press at, the whole row is pressed.</summary>
public class InfoRow : Button
{
    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _chosen = new(Look.ChosenPlate with { Cut = Look.CutSmall }, Look.Ink);

    private readonly Image _icon;
    private readonly Label _title;
    private readonly Label _note;

    public InfoRow(string title = "", string note = "", params Widget[] right) : base(_plain)
    {
        Height = 82;
        Components.Add(new HorizontalLayout { Padding = new(22, 8, 18, 8), Spacing = 18, Align = Anchor.Left });
        Children =
        [
            _icon = new Image { Width = 56, StopsPointer = false, Active = false },
            Words = new VerticalLayout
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

    public bool IsChosen
    {
        get => Style == _chosen;
        set => Style = value ? _chosen : _plain;
    }

    /// <summary>They push what belongs to them aside. In a row that may be too short for a long name, <see cref="Widget.Width"/> 1 has them
    /// shrink instead.</summary>
    protected Widget Words { get; }

    protected override bool IsLive => Clicked != null;

    /// <summary>Whether it leads somewhere; an arrow says so.</summary>
    public static Image MakeArrow() => new(Icons.Get("next")) { Size = new(40), StopsPointer = false };
}
