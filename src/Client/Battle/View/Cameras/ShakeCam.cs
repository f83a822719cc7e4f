namespace Duskroll.Battle.View.Cameras;

/// Makes shakings for whoever moves a camera by itself.
public sealed class ShakeCam(Host host)
{
    private const float Fading = 0.1f;

    private readonly ShakeCurves _curves = new();
    private bool _shakeActive;
    private bool _shakeLoop;
    private float _duration;
    private float _amplitude;
    private float _frequency;

    /// The duration is the time between two of its points, the frequency how many there are.
    public void Shake(float duration, float amplitude, float frequency, bool loop)
    {
        _curves.Begin(host, duration, amplitude, frequency, Fading);
        (_duration, _amplitude, _frequency) = (duration / frequency, amplitude, frequency);
        (_shakeActive, _shakeLoop) = (true, loop);
    }

    /// The offset of now.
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

    /// Lets a looping shake end after this round.
    public void StopShake() => _shakeLoop = false;
}
