namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>Returns one object as a sequence. A failing cast throws during the enumeration.</summary>
    [Unused]
    public static IEnumerable<T?> AsEnumerable<T>(this object? item)
    {
        yield return (T?)item;
    }
}
