namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>None when there is no list at all.</summary>
    [Unused]
    public static List<T>? ConcatLists<T>(params IList<T>[] lists) => lists.Length == 0 ? null : [.. lists.SelectMany(l => l)];

    /// <summary>The first list, then those of the second whose hash code none of the first has.</summary>
    [Unused]
    public static List<T> Union<T>(IList<T> first, IList<T> second)
    {
        var known = first.Select(Hash).ToHashSet();
        return [.. first, .. second.Where(i => !known.Contains(Hash(i)))];

        static int Hash(T item) => item?.GetHashCode() ?? 0;
    }
}
