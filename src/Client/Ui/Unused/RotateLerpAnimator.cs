/*
 * Turns its object about the Z axis in each frame by a looping curve times the angle, and on
 * disabling restores the angles it had when it was enabled.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Wiggles its object to attract attention while it is enabled.</summary>
public sealed class RotateLerpAnimator : Component
{
    private Vector3 _startEulerAngles;
    private float _elapsed;

    /// <summary>A repeating curve.</summary>
    public Curve Curve { get; set; } = MakeWiggle();

    /// <summary>Maximum rotation in degrees.</summary>
    public float Angle { get; set; } = 8;

    protected override void OnEnabled() => _startEulerAngles = Object.Angles;

    protected override void OnFrame()
    {
        // The time is not reset on disabling, so the wiggle resumes at the same point of the
        // curve.
        _elapsed += Clock.Delta;
        Object.Angles = Object.Angles with { Z = Curve.At(_elapsed) * Angle };
    }

    protected override void OnDisabled() => Object.Angles = _startEulerAngles;

    private static Curve MakeWiggle()
    {
        // The swings end at 0.42 seconds; the flat stretch up to 2 seconds is the pause before the
        // next round.
        var curve = Curve.Smooth((0, 0), (0.08f, 1), (0.16f, -1), (0.24f, 0.7f), (0.32f, -0.5f), (0.42f, 0), (2, 0));
        curve.Repeat = Curve.RepeatMode.Loop;
        return curve;
    }
}
