/*
 * Covers its parent with an image that fades along a curve; Flash starts or restarts it, OnFrame
 * advances it, and FlashEnd disables it until the next Flash.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Full-screen flash.</summary>
public sealed class FlashFeedback : Image
{
    private bool _running;
    private float _currentTime;

    public FlashFeedback() => (Anchor, StopsPointer, Enabled) = (Anchor.Fill, false, false);

    /// <summary>Alpha over the duration, from 0 to 1.</summary>
    public Curve FadeCurve { get; init; } = Curve.Linear((0, 0.9f), (1, 0));

    /// <summary>Duration in seconds.</summary>
    public float Time { get; init; } = 0.35f;

    public void Flash()
    {
        (_running, _currentTime, Enabled) = (true, 0, true);
        Alpha = FadeCurve.At(0);
    }

    public void FlashEnd() => (_running, Enabled) = (false, false);

    protected override void OnFrame()
    {
        if (!_running)
            return;
        // Share of the duration: 0.175 of 0.35 seconds is 0.5, alpha 0.45 by default.
        var time = _currentTime / Time;
        Alpha = FadeCurve.At(time);
        if (time >= 1)
            FlashEnd();
        // Advances after drawing, so the first frame shows the curve's start.
        _currentTime += Clock.UnscaledDelta;
    }
}
