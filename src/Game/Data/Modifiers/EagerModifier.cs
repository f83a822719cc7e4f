/*
 * Keeps Current up to date by recalculating within each successful change, so that reading it
 * costs nothing more. Listeners of OnRecalculated run after Current is updated, even if the
 * combined value stayed the same.
 */
namespace Duskroll.Data.Modifiers;

/// <summary>Combines the values after each change, for sets that are read often.</summary>
public class EagerModifier<K, V> : BaseModifier<K, V>
    where K : notnull
{
    /// <summary>
    /// Without this, Current would be the type's default instead of the calculator's result for an
    /// empty set.
    /// </summary>
    public EagerModifier(IModifierCalculator<V> calculator)
        : base(calculator) => Current = Calculate();

    public event Action? OnRecalculated;

    public sealed override V Current { get; protected set; }

    public override void Put(K key, V value)
    {
        base.Put(key, value);
        Recalculate();
    }

    public override bool Remove(K key)
    {
        if (!base.Remove(key))
            return false;
        Recalculate();
        return true;
    }

    public override void Reset()
    {
        base.Reset();
        Recalculate();
    }

    private void Recalculate()
    {
        Current = Calculate();
        OnRecalculated?.Invoke();
    }
}
