namespace Duskroll.Data.Modifiers;

/// <summary>Combines the result so far with the next value.</summary>
public interface IAccumulator<V>
{
    V Accumulate(V result, V value);
}
