/*
 * Drives Target's position and scale from one timed run, each through its own curve over the same
 * progress.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Moves and scales an object.</summary>
public sealed class LerpPositionAndScale : TimedMotion
{
    public Curve PositionCurve { get; set; } = Straight;

    public Curve ScaleCurve { get; set; } = Straight;

    public required SceneObject PositionFrom { get; set; }

    public required SceneObject PositionTo { get; set; }

    public Vector3 ScaleFrom { get; set; } = Vector3.One;

    public Vector3 ScaleTo { get; set; } = Vector3.One;

    public required SceneObject Target { get; set; }

    public void StartLerp()
    {
        // Only the end positions are fixed here; the scales, curves and Target are read at each
        // step, so changing them affects a run in progress.
        var (from, to) = (PositionFrom.Position, PositionTo.Position);
        Run(progress =>
        {
            // The scale is relative to the parent, unlike the position.
            Target.LocalScale = Maths.Lerp(ScaleFrom, ScaleTo, ScaleCurve.At(progress));
            Target.Position = Maths.Lerp(from, to, PositionCurve.At(progress));
        });
    }
}
