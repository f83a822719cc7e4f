namespace Duskroll.Engine;

/// The folder "content", beside the program or above it: what artists, designers and translators own.
public static class ContentFolder
{
    private static readonly string? _path = Locate();

    public static string Path => _path ?? throw new DirectoryNotFoundException("There is no folder content/data beside the program or above it");

    /// The path of a folder of the content, or none when there is no such folder.
    public static string? Find(string name)
    {
        var folder = _path == null ? null : System.IO.Path.Combine(_path, name);
        return Directory.Exists(folder) ? folder : null;
    }

    public static string ReadText(string file) => File.ReadAllText(System.IO.Path.Combine(Path, file));

    /// The files of a folder by name, told as they are asked for.
    public static IReadOnlyList<string> List(string folder, string pattern) =>
        [.. Directory.EnumerateFiles(System.IO.Path.Combine(Path, folder), pattern).Order(StringComparer.Ordinal).Select(file => System.IO.Path.GetRelativePath(Path, file))];

    private static string? Locate()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
        {
            var folder = System.IO.Path.Combine(at.FullName, "content");
            if (Directory.Exists(System.IO.Path.Combine(folder, "data")))
                return folder;
        }
        return null;
    }
}
