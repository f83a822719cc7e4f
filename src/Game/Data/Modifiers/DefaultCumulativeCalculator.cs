/*
 * Folds values by calling Accumulate on the result so far, with the next value as its argument;
 * without values, the base value remains.
 */
namespace Duskroll.Data.Modifiers;

/// <summary>Combines values with their own <see cref="ICumulative{V}"/> implementation.</summary>
public class DefaultCumulativeCalculator<V>(V baseValue)
    : CumulativeCalculator<V>(baseValue, new DefaultCumulativeCalculator<V>.Accumulator())
    where V : ICumulative<V>
{
    public class Accumulator : IAccumulator<V>
    {
        public V Accumulate(V result, V value) => result.Accumulate(value);
    }
}
