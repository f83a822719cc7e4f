namespace Duskroll.Engine.Storage;

/// <summary>A small file that is never lost: a write that is cut off leaves the old one, and the one before it is kept as well.</summary>
public static class SafeFile
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Reads the file with the given reader. A damaged one is moved aside and its last good copy is read instead; null
    /// when there is none either.</summary>
    public static T? Read<T>(string path, Func<byte[], T?> read) where T : class
    {
        if (TryRead(path, read) is { } found)
            return found;
        var damaged = File.Exists(path);
        var copy = TryRead(LastOf(path), read);
        if (!damaged)
            return copy;
        var instead = copy == null ? "there is no good copy" : "its last good copy is used";
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
            Log.Warning($"{Path.GetFileName(path)} is damaged and kept as {Path.GetFileName(path)}.damaged; {instead}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(path)} can't be read; {instead}: {e.Message}");
        }
        return copy;
    }

    public static void Write(string path, ReadOnlySpan<byte> content, bool ownerOnly = false)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!ownerOnly || OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder);
        }
        else
        {
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            options.UnixCreateMode = OwnerOnly;
        }
        var fresh = path + ".new";
        // A rest of a write that was cut off would keep its own access rights.
        File.Delete(fresh);
        using (var file = new FileStream(fresh, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Replace(fresh, path, LastOf(path));
        else
            File.Move(fresh, path);
    }

    /// <summary>From now on only its owner can read and write the file, which is made if there is none.</summary>
    public static void CloseToOthers(string path)
    {
        using (File.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite))
        {
        }
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, OwnerOnly);
    }

    private static string LastOf(string path) => path + ".last";

    private static T? TryRead<T>(string path, Func<byte[], T?> read) where T : class
    {
        try
        {
            return File.Exists(path) ? read(File.ReadAllBytes(path)) : null;
        }
        catch (Exception)
        {
            // There is nothing that damaged words can't make their reader say.
            return null;
        }
    }
}
