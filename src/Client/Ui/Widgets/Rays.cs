using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Light behind what was won: rays as seen through haze, which fade on their way out, and turn once a minute.</summary>
public sealed class Rays : Widget
{
    private const int Count = 16;
    private const float DegreesASecond = 6;
    private const float Brightness = 0.42f;

    /// <summary>How many degrees a ray is wide.</summary>
    private const float Spread = 14;

    /// <summary>At this part of its way a ray has lost most of its light.</summary>
    private const float Bend = 0.45f;
    private const float LightAtBend = 0.45f;

    /// <summary>Side by side, with the brightest in the middle, they make a ray without an edge.</summary>
    private static readonly float[] _strips = [0.15f, 0.45f, 0.8f, 1, 0.8f, 0.45f, 0.15f];

    protected override void OnFrame() => Angle += DegreesASecond * Clock.UnscaledDelta;

    protected override void Paint(Painter painter)
    {
        const float width = Spread / 7;
        var length = Rect.Width / 4;
        for (var ray = 0; ray < Count; ray++)
        {
            var from = (ray * 360f / Count) - (Spread / 2);
            foreach (var strip in _strips)
            {
                var (near, far) = (Look.AmberLight.Fade(Brightness * strip), Look.Amber.Fade(Brightness * strip * LightAtBend));
                painter.Arc(Rect.Centre, length * Bend, length * Bend, from, from + width, near, far);
                painter.Arc(Rect.Centre, length, length * (1 - Bend), from, from + width, far, Look.Amber.Fade(0));
                from += width;
            }
        }
    }
}
