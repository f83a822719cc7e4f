using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Moves its own object along a curve while it is enabled.</summary>
public sealed class LerpPositionNoTransform : Component
{
    private float _timer;

    public Curve Curve { get; set; } = TimedMotion.Straight;

    public Vector3 StartPosition { get; set; }

    public Vector3 EndPosition { get; set; }

    protected override void OnFrame()
    {
        _timer += Clock.Delta;
        Object.LocalPosition = Maths.Lerp(StartPosition, EndPosition, Curve.At(_timer));
    }
}
