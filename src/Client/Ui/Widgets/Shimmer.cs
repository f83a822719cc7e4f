using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Light that sweeps over a widget every few seconds, as a hint that it can be collected.</summary>
public sealed class Shimmer : Widget
{
    private const float PassTime = 0.5f;
    private const float Pause = 2;

    private readonly Image _band = new(Icons.Get("glow")) { Angle = 20, KeepsShape = false, StopsPointer = false };

    public Shimmer()
    {
        (Anchor, Masks, Children) = (Anchor.Fill, true, [_band]);
        _band.Alpha = 0;
    }

    protected override void OnResized() => _band.Size = new(Width * 0.5f, Height * 2);

    protected override void OnFrame()
    {
        var part = (float)(Clock.UnscaledTime % (PassTime + Pause)) / PassTime;
        _band.Alpha = part < 1 ? 0.6f : 0;
        if (part < 1)
            _band.Position = new((part - 0.5f) * 1.5f * Width, 0);
    }
}
