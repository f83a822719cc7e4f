namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>One object as a sequence. It is converted when the sequence is enumerated.</summary>
    [Unused]
    public static IEnumerable<T?> AsEnumerable<T>(this object? item)
    {
        yield return (T?)item;
    }
}
