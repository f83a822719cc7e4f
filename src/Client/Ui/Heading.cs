/*
 * Strip with a title on one line, anchored to the top edge of its window and left out of the
 * window's own layout.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Title bar of a window.</summary>
public sealed class Heading : Panel
{
    public const float StripHeight = 92;

    private readonly Label _title;

    public Heading(string title = "") : base(Look.TitleStrip)
    {
        Anchor = Anchor.TopEdge;
        // 87 high plus the top margin of 5 ends at 92. Content laid out below must add StripHeight
        // to its padding, as PopUpBuilder does.
        Height = StripHeight - 5;
        Margins = new(2, 5, 2, 0);
        IgnoresLayout = true;
        Children = [_title = new Label(title, Look.Title) { Anchor = Anchor.Fill, Margins = new(38, 0, 110, 0), Wraps = false }];
    }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary>The label, for code that writes into labels.</summary>
    public Label Label => _title;
}
