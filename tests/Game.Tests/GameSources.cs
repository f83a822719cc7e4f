namespace Duskroll.Tests;

/// <summary>The game's source files, for tests that check rules about the code.</summary>
internal static class GameSources
{
    /// <summary>The shared code and the client's. Folders with the same name have the same namespace in both.</summary>
    private static readonly string[] _projects =
        [.. new[] { "Game", "Client" }.Select(static name => Path.Combine(ContentFolder.Find("")!, "..", "src", name))];

    public static IEnumerable<string> Files =>
        _projects.SelectMany(static project => Directory.EnumerateFiles(project, "*.cs", SearchOption.AllDirectories));

    /// <summary>All folders, written as namespaces.</summary>
    public static IEnumerable<string> Folders =>
        _projects.SelectMany(static project => Directory.EnumerateDirectories(project, "*", SearchOption.AllDirectories)).Select(Name);

    /// <summary>The namespace that belongs to the file's folder.</summary>
    public static string FolderOf(string file) => Name(Path.GetDirectoryName(file)!);

    private static string Name(string folder) =>
        Path.GetRelativePath(_projects.First(project => folder.StartsWith(project, StringComparison.Ordinal)), folder)
            .Replace(Path.DirectorySeparatorChar, '.');
}
