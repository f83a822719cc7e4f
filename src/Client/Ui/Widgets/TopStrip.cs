/*
 * Builds the bar from two side panels and an image between them, all in the constructor; nothing
 * changes afterwards.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Background of the top bar, with a notch in the middle.</summary>
public sealed class TopStrip : Widget
{
    private static readonly PanelStyle _strip = new(Look.Raised.Fade(0.96f), new Color(0x1D262E).Fade(0.96f));
    private static readonly PanelStyle _line = new(Look.Amber.Fade(0.7f));

    public TopStrip()
    {
        (Anchor, Size) = (Anchor.TopEdge, new(0, 110));
        Children =
        [
            MakeSide(isLeft: true), MakeSide(isLeft: false),
            new Image(Icons.Get("bar-tab")) { Anchor = Anchor.Top, Size = new(680, 110) },
        ];
    }

    /// <summary>
    /// Each side spans half the width less 340, moved outwards by 170. At a width of 1920 they
    /// cover 0 to 620 and 1300 to 1920, which leaves the 680 of the image.
    /// </summary>
    private static Panel MakeSide(bool isLeft) => new(_strip)
    {
        Anchor = new Anchor(new Vector2(isLeft ? 0 : 0.5f, 1), new Vector2(isLeft ? 0.5f : 1, 1)),
        Pivot = new(0.5f, 1),
        Size = new(-340, 84),
        Position = new(isLeft ? -170 : 170, 0),
        Children = [new Panel(_line) { Anchor = Anchor.BottomEdge, Size = new(0, 2) }],
    };
}
