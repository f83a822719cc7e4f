/*
 * An immutable pair of bounds from which random values are drawn and against which numbers are
 * tested. The constructor doesn't sort the bounds.
 */
using static System.FormattableString;

namespace Duskroll.Engine.Values;

/// <summary>A range of values, both ends included. A number converts to a range of one value.</summary>
public readonly struct FloatRange(float min, float max) : IEquatable<FloatRange>
{
    public static readonly FloatRange Normal = new(0, 1);

    // Records are saved by these field names.
    private readonly float _min = min;
    private readonly float _max = max;

    [Unused]
    public float Min => _min;

    public float Max => _max;

    public static implicit operator FloatRange(float value) => new(value, value);

    public static FloatRange operator *(FloatRange range, float factor) => new(range._min * factor, range._max * factor);

    public static bool operator ==(FloatRange a, FloatRange b) => a.Equals(b);

    public static bool operator !=(FloatRange a, FloatRange b) => !a.Equals(b);

    /// <summary>
    /// Draws from the current host's shared source; pass a source of your own for a repeatable
    /// sequence.
    /// </summary>
    public float RandomValue() => RandomValue(Host.Current.Random);

    /// <summary>
    /// Equal bounds return at once and draw no number, so the source's sequence doesn't advance.
    /// </summary>
    public float RandomValue(RandomSource random) => _min == _max ? _min : random.Range(_min, _max);

    /// <summary>
    /// Needs min &lt;= max: a range from 2 to 1 contains nothing.
    /// </summary>
    public bool Contains(float value) => _min <= value && value <= _max;

    public bool Equals(FloatRange other) => _min == other._min && _max == other._max;

    public override bool Equals(object? obj) => obj is FloatRange other && Equals(other);

    public override int GetHashCode() => _min.GetHashCode() ^ _max.GetHashCode();

    /// <summary>
    /// Invariant writes a decimal point whatever the system's culture.
    /// </summary>
    public override string ToString() => Invariant($"{nameof(FloatRange)} [min{_min} max{_max}]");
}
