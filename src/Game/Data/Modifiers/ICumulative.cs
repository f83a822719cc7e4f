namespace Duskroll.Data.Modifiers;

/// <summary>A value that knows how to combine with another of its kind.</summary>
public interface ICumulative<V>
{
    V Accumulate(V value);
}
