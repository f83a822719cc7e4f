using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Slowly rotating rays of light behind a reward.</summary>
public sealed class Rays : Widget
{
    private const int Count = 16;
    private const float DegreesASecond = 6;
    private const float Brightness = 0.42f;

    /// <summary>Width of a ray in degrees.</summary>
    private const float Spread = 14;

    /// <summary>Share of a ray's length at which most of its brightness is gone, and the brightness there.</summary>
    private const float Bend = 0.45f;
    private const float LightAtBend = 0.45f;

    protected override void OnFrame() => Angle += DegreesASecond * Clock.UnscaledDelta;

    protected override void Paint(Painter painter)
    {
        var (near, far) = (Look.AmberLight.Fade(Brightness), Look.Amber.Fade(Brightness * LightAtBend));
        for (var ray = 0; ray < Count; ray++)
            painter.Ray(Rect.Centre, Rect.Width / 4, ray * 360f / Count, Spread, near, Bend, far);
    }
}
