/*
 * Keeps one value per key and hands them all to the calculator when a derived class calls
 * Calculate.
 */
namespace Duskroll.Data.Modifiers;

/// <summary>Stores the values; derived classes decide when they are combined.</summary>
public abstract class BaseModifier<K, V>(IModifierCalculator<V> calculator) : IModifier<K, V>
    where K : notnull
{
    private readonly Dictionary<K, V> _map = [];
    private readonly IModifierCalculator<V> _calculator = calculator;

    /// <summary>
    /// Throws KeyNotFoundException for a missing key, so check Contains first.
    /// </summary>
    public virtual V Get(K key) => _map[key];

    public virtual bool Contains(K key) => _map.ContainsKey(key);

    public virtual int Count => _map.Count;

    public virtual void Put(K key, V value) => _map[key] = value;

    public virtual bool Remove(K key) => _map.Remove(key);

    public virtual void Reset() => _map.Clear();

    public abstract V Current { get; protected set; }

    /// <summary>
    /// Dictionary order isn't guaranteed, so the calculator's result shouldn't depend on the order
    /// of values.
    /// </summary>
    protected V Calculate() => _calculator.Calculate(_map.Values);
}
