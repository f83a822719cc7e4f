using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// Light behind what was won: rays that fade on their way out, and turn once a minute.
public sealed class Rays : Widget
{
    private const int Count = 16;
    private const int Steps = 18;
    private const float DegreesASecond = 6;
    private const float Brightness = 0.3f;

    protected override void OnFrame() => Angle += DegreesASecond * Clock.UnscaledDelta;

    protected override void Paint(Painter painter)
    {
        var (middle, step) = (Rect.Centre, Rect.Width / 4 / Steps);
        for (var ray = 0; ray < Count; ray++)
        {
            var from = ray * 360f / Count;
            for (var i = 0; i < Steps; i++)
            {
                var left = 1 - ((i + 0.5f) / Steps);
                painter.Arc(middle, (i + 1) * step, step, from, from + 8, Look.Amber.Fade(Brightness * left * left));
            }
        }
    }
}
