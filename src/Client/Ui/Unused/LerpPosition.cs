/*
 * Moves Target in a timed run along a curve between two positions taken when StartLerp is called.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Moves an object from one position to another.</summary>
public sealed class LerpPosition : TimedMotion
{
    public Curve Curve { get; set; } = Straight;

    public required SceneObject From { get; set; }

    public required SceneObject To { get; set; }

    public required SceneObject Target { get; set; }

    public void StartLerp()
    {
        // Read once, so the path stays fixed if either object moves during the run, even if Target
        // is one of them.
        var (from, to) = (From.Position, To.Position);
        Run(progress => Target.Position = Maths.Lerp(from, to, Curve.At(progress)));
    }
}
