namespace Duskroll.Data.Modifiers;

/// Folds the next value into the running result.
public interface IAccumulator<V>
{
    V Accumulate(V result, V value);
}
