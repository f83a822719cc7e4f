/*
 * Changes Target's local scale in a timed run along a curve, on request or by itself at start.
 */
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Animates an object's scale.</summary>
public sealed class LerpScale : TimedMotion
{
    public bool LerpOnStart { get; set; }

    public Curve ScaleCurve { get; set; } = Straight;

    public Vector3 ScaleFrom { get; set; } = Vector3.One;

    public Vector3 ScaleTo { get; set; } = Vector3.One;

    public required SceneObject Target { get; set; }

    /// <summary>
    /// The properties are read at each step, so a new ScaleTo redirects a run in progress.
    /// </summary>
    public void StartLerp() => Run(progress => Target.LocalScale = Maths.Lerp(ScaleFrom, ScaleTo, ScaleCurve.At(progress)));

    protected override void OnStart()
    {
        // Read only here, so setting it after the start has no effect.
        if (LerpOnStart)
            StartLerp();
    }
}
