using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Light behind what was won: rays that fade on their way out, and turn once a minute.</summary>
public sealed class Rays : Widget
{
    private const int Count = 16;
    private const float DegreesASecond = 6;
    private const float Brightness = 0.3f;
    private const float SharpWidth = 8;
    private const float SoftWidth = 15;
    private const int SoftStrips = 5;

    /// <summary>As seen through haze: a ray is laid on in strips, one narrower than the other.</summary>
    public bool IsSoft { get; init; }

    protected override void OnFrame() => Angle += DegreesASecond * Clock.UnscaledDelta;

    protected override void Paint(Painter painter)
    {
        var length = Rect.Width / 4;
        var (width, strips) = IsSoft ? (SoftWidth, SoftStrips) : (SharpWidth, 1);
        for (var ray = 0; ray < Count; ray++)
        {
            var middle = ray * 360f / Count;
            for (var strip = 1; strip <= strips; strip++)
            {
                var half = width / 2 * strip / strips;
                painter.Arc(
                    Rect.Centre, length, length, middle - half, middle + half, Look.Amber.Fade(Brightness / strips), Look.Amber.Fade(0));
            }
        }
    }
}
