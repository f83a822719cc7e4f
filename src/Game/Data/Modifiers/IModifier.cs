namespace Duskroll.Data.Modifiers;

/// <summary>The effects that are active on something, each under its own key, and their combined value.</summary>
public interface IModifier<K, V>
{
    V Get(K key);

    bool Contains(K key);

    void Put(K key, V value);

    bool Remove(K key);

    void Reset();

    V Current { get; }

    int Count { get; }
}
