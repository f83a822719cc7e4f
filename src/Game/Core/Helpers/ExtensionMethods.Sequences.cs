namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// One object as a sequence. It is converted when the sequence is enumerated.
    public static IEnumerable<T?> AsEnumerable<T>(this object? item)
    {
        yield return (T?)item;
    }
}
