namespace Duskroll.Data.Modifiers;

/// <summary>A value that can be combined with another of its type.</summary>
public interface ICumulative<V>
{
    V Accumulate(V value);
}
