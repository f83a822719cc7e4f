namespace Duskroll.Data.Modifiers;

/// <summary>Active modifiers by key, and their combined value.</summary>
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
