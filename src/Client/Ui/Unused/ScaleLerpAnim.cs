using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// Lets its own object grow or shrink, once or again and again.
public sealed class ScaleLerpAnim : TimedMotion
{
    public Vector3 From { get; set; } = Vector3.One;

    public Vector3 To { get; set; } = Vector3.One;

    public Curve Curve { get; set; } = Straight;

    /// Whenever the object is switched on.
    public bool AutoStart { get; set; }

    public bool Loop { get; set; }

    public void StartLerp() => Run(
        progress => Object.LocalScale = Maths.Lerp(From, To, Curve.At(progress)),
        () =>
        {
            if (Loop)
                StartLerp();
        });

    protected override void OnEnabled()
    {
        StopRoutines();
        if (AutoStart)
            StartLerp();
    }
}
