namespace Duskroll.Core;

/// <summary>The folder "content", which designers and translators own: beside the program, or above it in a source tree.</summary>
public static class ContentFolder
{
    /// <summary>The path of a folder of the content, or none when there is no such folder.</summary>
    public static string? Find(string name)
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
        {
            var path = Path.Combine(at.FullName, "content", name);
            if (Directory.Exists(path))
                return path;
        }
        return null;
    }
}
