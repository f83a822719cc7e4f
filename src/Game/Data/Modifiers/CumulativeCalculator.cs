namespace Duskroll.Data.Modifiers;

/// <summary>Combines all values one after another, starting with the base value.</summary>
public class CumulativeCalculator<V>(V baseValue, IAccumulator<V> accumulator) : IModifierCalculator<V>
{
    private readonly V _baseValue = baseValue;
    private readonly IAccumulator<V> _accumulator = accumulator;

    public V Calculate(IEnumerable<V> values) => values.Aggregate(_baseValue, _accumulator.Accumulate);
}
