using Duskroll.Data.Modifiers;

namespace Duskroll.Data.Unused;

/// <summary>Combines the values on each access, for sets that are rarely read.</summary>
public class LazyModifier<K, V>(IModifierCalculator<V> calculator) : BaseModifier<K, V>(calculator)
    where K : notnull
{
    public override V Current
    {
        get => Calculate();
        protected set { }
    }
}
