/*
 * Holds an immutable pair of floats for drawing random values and testing whether a value lies
 * between them. The ends are neither checked nor sorted, so a range whose minimum exceeds its
 * maximum contains nothing.
 */
using static System.FormattableString;

namespace Duskroll.Core;

/// Two ends, both included.
public readonly struct FloatRange(float min, float max) : IEquatable<FloatRange>
{
    public static readonly FloatRange Normal = new(0, 1);

    private readonly float _min = min;
    private readonly float _max = max;

    public float Min => _min;

    public float Max => _max;

    public static bool operator ==(FloatRange a, FloatRange b) => a.Equals(b);

    public static bool operator !=(FloatRange a, FloatRange b) => !a.Equals(b);

    public float RandomValue() => Host.Current.Random.Range(_min, _max);

    public bool Contains(float aValue) => _min <= aValue && aValue <= _max;

    /// <summary>
    /// Compares exactly, without tolerance; a range with a NaN end doesn't even equal itself.
    /// </summary>
    public bool Equals(FloatRange other) => _min == other._min && _max == other._max;

    public override bool Equals(object? obj) => obj is FloatRange other && Equals(other);

    /// <summary>
    /// XOR ignores order, so swapped ends share a hash code.
    /// </summary>
    public override int GetHashCode() => _min.GetHashCode() ^ _max.GetHashCode();

    public override string ToString() => Invariant($"{nameof(FloatRange)} [min{_min} max{_max}]");
}
