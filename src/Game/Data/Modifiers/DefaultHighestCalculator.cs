namespace Duskroll.Data.Modifiers;

/// <summary>Returns the highest value by the type's default order.</summary>
public class DefaultHighestCalculator<V>(V baseValue) : HighestCalculator<V>(baseValue, new DefaultHighestCalculator<V>.Comparer())
    where V : IComparable<V>
{
    public class Comparer : IComparer<V>
    {
        public int Compare(V? x, V? y) => x == null ? (y == null ? 0 : -1) : x.CompareTo(y);
    }
}
