using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Animates its own object's scale, once or in a loop.</summary>
public sealed class ScaleLerpAnim : TimedMotion
{
    public Vector3 From { get; set; } = Vector3.One;

    public Vector3 To { get; set; } = Vector3.One;

    public Curve Curve { get; set; } = Straight;

    /// <summary>Whether it starts when it is enabled.</summary>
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
