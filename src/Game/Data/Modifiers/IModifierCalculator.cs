namespace Duskroll.Data.Modifiers;

/// The rule by which a modifier set combines its values.
public interface IModifierCalculator<V>
{
    V Calculate(IEnumerable<V> values);
}
