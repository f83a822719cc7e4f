using System.Text.RegularExpressions;

namespace Duskroll.Desktop.Native;

/// <summary>The machine lacks something that the game needs. The message is one sentence for the player.</summary>
public sealed partial class DesktopException(string message) : Exception(message)
{
    public static DesktopException Lacks(string library) => new($"Duskroll needs {library}, which isn't installed on this machine.");

    /// <summary>Finds the missing requirement behind an exception; null when there is another cause.</summary>
    public static DesktopException? Find(Exception? error) => error switch
    {
        DesktopException found => found,
        // The first library named is the missing dependency; the others are paths that were searched.
        DllNotFoundException when FindLibrary(error.Message) is { } missing => missing,
        _ => error == null ? null : Find(error.InnerException),
    };

    /// <summary>Finds the missing library in an error message of the system's loader; null when it names none.</summary>
    public static DesktopException? FindLibrary(string? reason) =>
        UnknownFile().Match(reason ?? "") is { Success: true } file ? Lacks(file.Groups[1].Value) : null;

    [GeneratedRegex(@"(\S+): cannot open shared object file")]
    private static partial Regex UnknownFile();
}
