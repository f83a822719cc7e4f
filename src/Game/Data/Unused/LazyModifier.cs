using Duskroll.Data.Modifiers;

namespace Duskroll.Data.Unused;

/// <summary>Combines its values on every read of Current: for sets that are seldom read.</summary>
public class LazyModifier<K, V>(IModifierCalculator<V> calculator) : BaseModifier<K, V>(calculator)
    where K : notnull
{
    public override V Current
    {
        get => Calculate();
        protected set { }
    }
}
