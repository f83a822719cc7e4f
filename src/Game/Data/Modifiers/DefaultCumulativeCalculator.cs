namespace Duskroll.Data.Modifiers;

/// <summary>All values folded by the way they combine themselves.</summary>
public class DefaultCumulativeCalculator<V>(V baseValue)
    : CumulativeCalculator<V>(baseValue, new DefaultCumulativeCalculator<V>.Accumulator())
    where V : ICumulative<V>
{
    public class Accumulator : IAccumulator<V>
    {
        public V Accumulate(V result, V value) => result.Accumulate(value);
    }
}
