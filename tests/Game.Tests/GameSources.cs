namespace Duskroll.Tests;

/// <summary>The code of the game as files, for tests that hold it against a rule.</summary>
internal static class GameSources
{
    /// <summary>Where what game and server share lies, and what only a player sees. A folder has the same namespace in both.</summary>
    private static readonly string[] _projects =
        [.. new[] { "Game", "Client" }.Select(static name => Path.Combine(ContentFolder.Find("")!, "..", "src", name))];

    public static IEnumerable<string> Files =>
        _projects.SelectMany(static project => Directory.EnumerateFiles(project, "*.cs", SearchOption.AllDirectories));

    /// <summary>All folders, written as namespaces.</summary>
    public static IEnumerable<string> Folders =>
        _projects.SelectMany(static project => Directory.EnumerateDirectories(project, "*", SearchOption.AllDirectories)).Select(Name);

    /// <summary>The namespace that a file has by its folder.</summary>
    public static string FolderOf(string file) => Name(Path.GetDirectoryName(file)!);

    private static string Name(string folder) =>
        Path.GetRelativePath(_projects.First(project => folder.StartsWith(project, StringComparison.Ordinal)), folder)
            .Replace(Path.DirectorySeparatorChar, '.');
}
