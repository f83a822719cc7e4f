namespace Duskroll.Ui.Unused;

/// <summary>Pulses the outline of its object when it is enabled.</summary>
public sealed class OutlineBlink : TimedMotion
{
    private OutlineEffect? _outline;

    public float MinEffectDistance { get; set; } = 2;

    public float MaxEffectDistance { get; set; } = 10;

    /// <summary>At most 1, since the outline pulses twice per cycle.</summary>
    public float BlinkFrequencyHz { get; set; } = 0.8f;

    protected override void OnEnabled()
    {
        _outline ??= Get<OutlineEffect>();
        if (_outline == null)
            return;
        _outline.Enabled = true;
        Run(Swell, () => Enabled = false);
    }

    private void Swell(float progress)
    {
        var wave = MathF.Abs(MathF.Sin(MathF.Tau * BlinkFrequencyHz * progress * Time));
        var distance = Maths.Lerp(MinEffectDistance, MaxEffectDistance, wave);
        _outline!.EffectDistance = new(distance, -distance);
    }
}
