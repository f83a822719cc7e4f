/*
 * Reads files from the nearest folder named content that has a folder data inside, searched from
 * the program's own folder upwards when the class is first used. Paths go in and come out relative
 * to that folder.
 */
namespace Duskroll.Gallery;

/// The files that artists and designers own.
internal static class Content
{
    private static readonly string _folder = Find();

    public static string ReadText(string path) => File.ReadAllText(Path.Combine(_folder, path));

    /// <summary>
    /// Sorted, because the file system promises no order.
    /// </summary>
    public static IEnumerable<string> List(string folder, string pattern) =>
        Directory.EnumerateFiles(Path.Combine(_folder, folder), pattern).Order().Select(path => Path.GetRelativePath(_folder, path));

    private static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
        {
            var folder = Path.Combine(at.FullName, "content");
            // A folder content without data doesn't count, and the search goes on one level up.
            if (Directory.Exists(Path.Combine(folder, "data")))
                return folder;
        }
        throw new DirectoryNotFoundException("There is no folder content beside the program or above it");
    }
}
