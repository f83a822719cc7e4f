namespace Duskroll.Engine;

/// The folder "content", beside the program or above it: what artists and designers own.
public static class ContentFolder
{
    public static string Path { get; } = Find();

    public static string ReadText(string file) => File.ReadAllText(System.IO.Path.Combine(Path, file));

    /// The files of a folder by name, told as they are asked for.
    public static IReadOnlyList<string> List(string folder, string pattern) =>
        [.. Directory.EnumerateFiles(System.IO.Path.Combine(Path, folder), pattern).Order(StringComparer.Ordinal).Select(file => System.IO.Path.GetRelativePath(Path, file))];

    private static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
        {
            var folder = System.IO.Path.Combine(at.FullName, "content");
            if (Directory.Exists(System.IO.Path.Combine(folder, "data")))
                return folder;
        }
        throw new DirectoryNotFoundException("There is no folder content/data beside the program or above it");
    }
}
