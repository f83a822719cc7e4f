/*
 * Searches a sequence from its start for each call, without an index; UniquelyIdentifiedList suits
 * repeated lookups better.
 */
namespace Duskroll.Core.Ids;

/// <summary>Finds items by id in any sequence.</summary>
public static class UniquelyIdentifiedExtensions
{
    [Unused]
    public static T First<T>(this IEnumerable<T> items, UniqueId id) where T : IUniquelyIdentified =>
        items.First(i => i.UniqueId == id);

    /// <summary>
    /// Take(1) stops at the first match. The array pattern tells a found item from none, even when
    /// the found one equals T's default.
    /// </summary>
    public static T? FirstOrDefault<T>(this IEnumerable<T> items, UniqueId id, T? defaultItem = default) where T : IUniquelyIdentified =>
        items.Where(i => i.UniqueId == id).Take(1).ToArray() is [var found] ? found : defaultItem;

    /// <summary>
    /// Throws InvalidOperationException when no item or more than one has the id.
    /// </summary>
    [Unused]
    public static T Single<T>(this IEnumerable<T> items, UniqueId id) where T : IUniquelyIdentified =>
        items.Single(i => i.UniqueId == id);

    /// <summary>Returns the default value also when several items have the id.</summary>
    [Unused]
    public static T? SingleOrDefault<T>(this IEnumerable<T> items, UniqueId id, T? defaultItem = default) where T : IUniquelyIdentified =>
        items.Where(i => i.UniqueId == id).Take(2).ToArray() is [var found] ? found : defaultItem;

    /// <summary>
    /// A list or an array is wrapped, not copied, so later changes to items show in both.
    /// </summary>
    [Unused]
    public static UniquelyIdentifiedList<T> ToUniquelyIdentifiedList<T>(this IEnumerable<T> items)
        where T : IUniquelyIdentified => new(items);
}
