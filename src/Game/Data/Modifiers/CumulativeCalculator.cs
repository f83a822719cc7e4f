namespace Duskroll.Data.Modifiers;

/// <summary>All values folded into one, starting from the base value.</summary>
public class CumulativeCalculator<V>(V baseValue, IAccumulator<V> accumulator) : IModifierCalculator<V>
{
    private readonly V _baseValue = baseValue;
    private readonly IAccumulator<V> _accumulator = accumulator;

    public V Calculate(IEnumerable<V> values) => values.Aggregate(_baseValue, _accumulator.Accumulate);
}
