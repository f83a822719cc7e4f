/*
 * Runs a clock back and forth between 0 and Duration, and maps it through a smoothstep to a scale
 * between MinScale and MaxScale.
 */
namespace Duskroll.Ui.Unused;

/// <summary>Pulses an object: scales it up and down with smooth turning points.</summary>
public sealed class LoopLerpScale : Component
{
    private float _now;
    private bool _increasing;

    public float MinScale { get; set; } = 0.5f;

    public float MaxScale { get; set; } = 1.5f;

    /// <summary>Seconds for one direction.</summary>
    public float Duration { get; set; } = 1;

    public required SceneObject Target { get; set; }

    /// <summary>
    /// Starts halfway and growing, which is a scale of 1 with the default limits.
    /// </summary>
    protected override void OnStart() => (_increasing, _now) = (true, Duration * 0.5f);

    protected override void OnFrame()
    {
        _now += _increasing ? Clock.Delta : -Clock.Delta;
        // Overshoot is dropped at both ends, so a long frame can't push the scale out of its
        // range.
        if (_now < 0)
            (_now, _increasing) = (0, true);
        else if (_now > Duration)
            (_now, _increasing) = (Duration, false);
        // Needs a Duration above 0. With the defaults, u = 0.25 gives 0.1875 - 0.03125 = 0.156 and
        // a scale of about 0.656.
        var u = _now / Duration;
        Target.LocalScale = new(MinScale + ((MaxScale - MinScale) * ((3 * u * u) - (2 * u * u * u))));
    }
}
