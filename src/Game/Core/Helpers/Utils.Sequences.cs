namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Returns null when no lists are passed.</summary>
    [Unused]
    public static List<T>? ConcatLists<T>(params IList<T>[] lists) => lists.Length == 0 ? null : [.. lists.SelectMany(l => l)];

    /// <summary>Returns the first list, followed by the items of the second that it lacks, compared by hash code.</summary>
    [Unused]
    public static List<T> Union<T>(IList<T> first, IList<T> second)
    {
        var known = first.Select(Hash).ToHashSet();
        return [.. first, .. second.Where(i => !known.Contains(Hash(i)))];

        static int Hash(T item) => item?.GetHashCode() ?? 0;
    }
}
