namespace Duskroll.Data.Modifiers;

/// <summary>Combines the values of a set of modifiers.</summary>
public interface IModifierCalculator<V>
{
    V Calculate(IEnumerable<V> values);
}
