namespace Duskroll.Core;

/// <summary>Finds the folder "content" with texts and assets: beside the program, or above it in a source tree.</summary>
public static class ContentFolder
{
    /// <summary>Returns the path of a folder in the content, or null when it doesn't exist.</summary>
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
