/*
 * Builds the frame of a list window: a heading, a scroll view around a vertical layout, and a
 * close button. Build assigns the three fields, so Title can be read or set only after it has run.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

public abstract partial class ListWindow<T, IT>
{
    private VerticalLayout _content = null!;
    private ScrollView _scrollRect = null!;
    private Heading _heading = null!;

    public string Title
    {
        get => _heading.Title;
        set => _heading.Title = value;
    }

    protected override void Build() => Children =
    [
        new Panel(Look.Window)
        {
            Size = new(1100, 860), Children =
            [
                _heading = new Heading(),
                _scrollRect = new ScrollView
                {
                    Anchor = Anchor.Fill, Margins = new(40, Heading.StripHeight + 28, 40, 40), Content = _content = new VerticalLayout { Spacing = 14 },
                },
                new CloseButton { Clicked = Back },
            ],
        },
    ];
}
