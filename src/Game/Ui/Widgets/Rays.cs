using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// Light behind what was won, which turns once a minute.
public sealed class Rays : Widget
{
    private const int Count = 14;
    private const float DegreesASecond = 6;

    protected override void OnFrame()
    {
        Angle += DegreesASecond * Clock.UnscaledDelta;
    }

    protected override void Paint(Painter painter)
    {
        var (middle, radius) = (Rect.Centre, Rect.Width / 4);
        for (var i = 0; i < Count; i++)
            painter.Arc(middle, radius, 2 * radius, i * 360f / Count, (i * 360f / Count) + 11, Look.Amber.Fade(0.13f));
    }
}
