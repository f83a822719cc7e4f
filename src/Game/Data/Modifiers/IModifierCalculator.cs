namespace Duskroll.Data.Modifiers;

/// <summary>The rule by which a modifier set combines its values.</summary>
public interface IModifierCalculator<V>
{
    V Calculate(IEnumerable<V> values);
}
