/*
 * Adds dashed frames to Painter by drawing opposite edges in pairs, with dashes and gaps of 12.
 */
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Draws dashed frames for empty slots.</summary>
public static class Dashes
{
    private const float Dash = 12;

    public static void DashedFrame(this Painter painter, Rect rect, Color color)
    {
        // Stopping 2 early avoids a tiny last dash: a width of 50 gets dashes at 0 and 24, but
        // none at 48.
        for (var x = rect.X; x < rect.Right - 2; x += Dash * 2)
        {
            var to = MathF.Min(x + Dash, rect.Right);
            painter.Line(new(x, rect.Top), new(to, rect.Top), 2, color);
            painter.Line(new(x, rect.Y), new(to, rect.Y), 2, color);
        }
        for (var y = rect.Y; y < rect.Top - 2; y += Dash * 2)
        {
            var to = MathF.Min(y + Dash, rect.Top);
            painter.Line(new(rect.X, y), new(rect.X, to), 2, color);
            painter.Line(new(rect.Right, y), new(rect.Right, to), 2, color);
        }
    }
}
