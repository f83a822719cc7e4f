/*
 * Scans the values once, starting from the base value, which is also the result for an empty set.
 */
namespace Duskroll.Data.Modifiers;

/// <summary>Returns the highest value, at least the base value.</summary>
public class HighestCalculator<V>(V baseValue, IComparer<V> comparer) : IModifierCalculator<V>
{
    private readonly V _baseValue = baseValue;
    private readonly IComparer<V> _comparer = comparer;

    public V Calculate(IEnumerable<V> values)
    {
        var result = _baseValue;
        foreach (var value in values)
        {
            // Strictly greater, so among equal values the first one is kept.
            if (_comparer.Compare(value, result) > 0)
                result = value;
        }
        return result;
    }
}
