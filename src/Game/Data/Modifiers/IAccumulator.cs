namespace Duskroll.Data.Modifiers;

/// <summary>Folds the next value into the running result.</summary>
public interface IAccumulator<V>
{
    V Accumulate(V result, V value);
}
