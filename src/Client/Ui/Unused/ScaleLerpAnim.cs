using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Lets its own object grow or shrink, once or again and again.</summary>
public sealed class ScaleLerpAnim : TimedMotion
{
    public Vector3 From { get; set; } = Vector3.One;

    public Vector3 To { get; set; } = Vector3.One;

    public Curve Curve { get; set; } = Straight;

    /// <summary>Whenever the object is switched on.</summary>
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
