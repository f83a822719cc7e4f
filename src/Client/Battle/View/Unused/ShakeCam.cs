using Duskroll.Battle.View.Cameras;

namespace Duskroll.Battle.View.Unused;

/// <summary>Calculates a camera shake for cameras that are moved by other code.</summary>
public sealed class ShakeCam(Host host)
{
    private const float Fading = 0.1f;

    private readonly ShakeCurves _curves = new();
    private bool _shakeActive;
    private bool _shakeLoop;
    private float _duration;
    private float _amplitude;
    private float _frequency;

    /// <summary>Starts a shake. <paramref name="duration"/> is the time between two points in seconds, <paramref name="frequency"/> their
    /// number.</summary>
    public void Shake(float duration, float amplitude, float frequency, bool loop)
    {
        _curves.Begin(host, duration, amplitude, frequency, Fading);
        (_duration, _amplitude, _frequency) = (duration / frequency, amplitude, frequency);
        (_shakeActive, _shakeLoop) = (true, loop);
    }

    /// <summary>Current offset of the shake.</summary>
    public Vector3 ProcessShake()
    {
        if (!_shakeActive)
            return Vector3.Zero;
        if (_curves.Read(host, out var offset))
            return offset;
        _shakeActive = false;
        if (_shakeLoop)
            Shake(_duration, _amplitude, _frequency, true);
        return Vector3.Zero;
    }

    /// <summary>Ends a looping shake after its current round.</summary>
    public void StopShake() => _shakeLoop = false;
}
