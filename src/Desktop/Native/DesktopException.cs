using System.Text.RegularExpressions;

namespace Duskroll.Desktop.Native;

/// <summary>Something that the game needs and this machine doesn't have, told in one sentence for the player.</summary>
public sealed partial class DesktopException(string message) : Exception(message)
{
    public static DesktopException Lacks(string library) => new($"Duskroll needs {library}, which isn't installed on this machine.");

    /// <summary>What an error comes from, if it is that.</summary>
    public static DesktopException? Find(Exception? error) => error switch
    {
        DesktopException found => found,
        // The first one named is what the game's own library waits for. All others are places where that was looked for, too.
        DllNotFoundException when FindLibrary(error.Message) is { } missing => missing,
        _ => error == null ? null : Find(error.InnerException),
    };

    /// <summary>The library that isn't there, if the system gives that as its reason.</summary>
    public static DesktopException? FindLibrary(string? reason) =>
        UnknownFile().Match(reason ?? "") is { Success: true } file ? Lacks(file.Groups[1].Value) : null;

    [GeneratedRegex(@"(\S+): cannot open shared object file")]
    private static partial Regex UnknownFile();
}
