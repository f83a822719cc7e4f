/*
 * Represents a scale and a bias that modifiers can combine and then apply to a number. Accumulate
 * uses the product operator, so a CumulativeCalculator should start from One, which changes
 * nothing. Starting from Zero would keep the scale at 0.
 */
using System.Globalization;

namespace Duskroll.Data.Modifiers;

/// <summary>A linear change of a number x: Scale × x + Bias.</summary>
public readonly struct ScaleBias(float scale, float bias) : IEquatable<ScaleBias>, ICumulative<ScaleBias>
{
    public static readonly ScaleBias Zero = new(0, 0);
    public static readonly ScaleBias One = new(1, 0);
    public static readonly ScaleBias Infinity = new(float.PositiveInfinity, 0);

    private readonly float _scale = scale;
    private readonly float _bias = bias;

    public float Scale => _scale;

    public float Bias => _bias;

    public static ScaleBias Scaled(float scale) => new(scale, 0);

    public static ScaleBias Biased(float bias) => new(1, bias);

    public ScaleBias Accumulate(ScaleBias value) => this * value;

    public bool Equals(ScaleBias other) => Scale == other.Scale && Bias == other.Bias;

    public override bool Equals(object? obj) => obj is ScaleBias other && Equals(other);

    public override int GetHashCode() => Scale.GetHashCode() ^ Bias.GetHashCode();

    public override string ToString() =>
        string.Format(CultureInfo.InvariantCulture, "{0} [*{1} +{2}]", nameof(ScaleBias), Scale, Bias);

    public static bool operator ==(ScaleBias a, ScaleBias b) => a.Equals(b);

    public static bool operator !=(ScaleBias a, ScaleBias b) => a.Scale != b.Scale || a.Bias != b.Bias;

    public static ScaleBias operator +(ScaleBias a, ScaleBias b) => new(a.Scale + b.Scale, a.Bias + b.Bias);

    public static ScaleBias operator -(ScaleBias a, ScaleBias b) => new(a.Scale - b.Scale, a.Bias - b.Bias);

    /// <summary>
    /// Scales multiply and biases add, so the order of modifiers doesn't matter. This isn't the
    /// same as applying one after the other: (2, 3) * (4, 5) gives 8x + 8, not 4(2x + 3) + 5 = 8x +
    /// 17.
    /// </summary>
    public static ScaleBias operator *(ScaleBias a, ScaleBias b) => new(a.Scale * b.Scale, a.Bias + b.Bias);

    public static float operator *(float x, ScaleBias s) => s.Bias + (s.Scale * x);

    /// <summary>
    /// Rounds down, also below zero: 5 with scale 1.5 gives 7, and -5 gives -8.
    /// </summary>
    public static int operator *(int n, ScaleBias s) => (int)MathF.Floor(s.Bias + (s.Scale * n));
}
