/*
 * Shows a text with a line drawn over it. Show sets the text and the visibility together, so an
 * empty text hides the label and its line.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>A former price or amount, struck through. Hidden when empty.</summary>
public sealed class OldNumber : Label
{
    public OldNumber(TextStyle style) : base(style) => (Active, Wraps) = (false, false);

    public void Show(string text) => (Text, Active) = (text, text.Length > 0);

    protected override void PaintOver(Painter painter)
    {
        var middle = Rect.Centre.Y;
        // The line sticks out by 4 on both sides of the label.
        painter.Line(new(Rect.X - 4, middle), new(Rect.Right + 4, middle), 3, Color);
    }
}
