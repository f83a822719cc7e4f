using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// Light behind what was won: rays that fade on their way out, and turn once a minute.
public sealed class Rays : Widget
{
    private const int Count = 16;
    private const float DegreesASecond = 6;
    private const float Brightness = 0.3f;

    protected override void OnFrame() => Angle += DegreesASecond * Clock.UnscaledDelta;

    protected override void Paint(Painter painter)
    {
        var length = Rect.Width / 4;
        for (var ray = 0; ray < Count; ray++)
        {
            var from = ray * 360f / Count;
            painter.Arc(Rect.Centre, length, length, from, from + 8, Look.Amber.Fade(Brightness), Look.Amber.Fade(0));
        }
    }
}
