using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>A row with icon, title and note, and any widgets on the right. It can be clickable as a whole.</summary>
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

    /// <summary>Smaller text below the title.</summary>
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

    /// <summary>Whether the icon is greyed out.</summary>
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

    /// <summary>Container of title and note, which pushes the widgets on the right aside. With <see cref="Widget.Width"/> 1 long names
    /// shrink instead.</summary>
    protected Widget Words { get; }

    protected override bool IsLive => Clicked != null;

    /// <summary>Creates the arrow for rows that open something.</summary>
    public static Image MakeArrow() => new(Icons.Get("next")) { Size = new(40), StopsPointer = false };
}
