/*
 * Shuffles sequences and picks random elements, with a given generator or the shared one.
 */
namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>Returns the items in random order, shuffled anew for each enumeration.</summary>
    public static IEnumerable<T> RandomizeUsing<T>(this IEnumerable<T> items, IRandom random) =>
        items.OrderBy(_ => random.Range(0, int.MaxValue));

    public static IEnumerable<T> Randomize<T>(this IEnumerable<T> items) => items.RandomizeUsing(RandomGenerator.Shared);

    /// <summary>
    /// Enumerates a lazy sequence twice, to count and to pick, so both passes must yield the same
    /// number of items. Throws when empty.
    /// </summary>
    public static T RandomElementUsing<T>(this IEnumerable<T> items, IRandom random) =>
        items.ElementAt(random.Range(0, items.Count()));

    public static T RandomElement<T>(this IEnumerable<T> items) => items.RandomElementUsing(RandomGenerator.Shared);
}
