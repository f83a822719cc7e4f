namespace Duskroll.Data.Modifiers;

/// A value that knows how to combine with another of its kind.
public interface ICumulative<V>
{
    V Accumulate(V value);
}
