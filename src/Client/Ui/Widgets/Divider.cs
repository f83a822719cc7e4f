/*
 * Separates sections with either a caption or a painted line, a choice fixed in the constructor
 * because the height and the painting both depend on it.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A thin line between sections, optionally with a caption for the next one.</summary>
public sealed class Divider : Widget
{
    private readonly bool _hasCaption;

    public Divider(string caption = "")
    {
        _hasCaption = caption.Length > 0;
        if (_hasCaption)
            Children = [new Label(caption, Look.Caption) { Anchor = Anchor.Fill, Margins = new(0, 8, 0, 0) }];
    }

    protected override float MeasureHeight(float width) => _hasCaption ? 40 : 22;

    protected override void Paint(Painter painter)
    {
        // Starts 1 below the middle so that the line of 2 is centred.
        if (!_hasCaption)
            painter.Fill(new(Rect.X, Rect.Centre.Y - 1, Rect.Width, 2), Look.Line);
    }
}
