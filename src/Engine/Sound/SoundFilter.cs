namespace Duskroll.Engine.Sound;

/// <summary>State variable filter with resonance, a combined low-pass and high-pass. Stable while its frequency changes.</summary>
internal struct SoundFilter(float ring)
{
    private readonly float _damping = 1.8f - (1.7f * Maths.Clamp01(ring));
    private float _g;
    private float _band;
    private float _low;

    public void Tune(float frequency, int rate) => _g = MathF.Tan(MathF.PI * Math.Clamp(frequency, 5, rate * 0.45f) / rate);

    /// <summary>Returns the parts of a sample below and above the cutoff.</summary>
    public (float Low, float High) Split(float sample)
    {
        var high = (sample - ((_damping + _g) * _band) - _low) / (1 + (_g * (_g + _damping)));
        var band = (_g * high) + _band;
        var low = (_g * band) + _low;
        _band = (_g * high) + band;
        _low = (_g * band) + low;
        return (low, high);
    }
}
