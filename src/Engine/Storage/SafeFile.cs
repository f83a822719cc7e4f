namespace Duskroll.Engine.Storage;

/// <summary>A small file with a backup copy. Writes are atomic: an interrupted one leaves the old content.</summary>
public static class SafeFile
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Reads the file with a parser. A damaged file is moved aside and restored from its backup; null when there is none
    /// either. Throws when the file is there but can't be read, and its backup is older: it may be intact.</summary>
    public static T? Read<T>(string path, Func<byte[], T?> read) where T : class
    {
        try
        {
            if (TryRead(path, read) is { } found)
            {
                BackUp(path);
                return found;
            }
        }
        catch (IOException e) when (HasCurrentBackup(path) && TryRead(BackupOf(path), read) is { } last)
        {
            // The disk fails at this place, or another program has the file open.
            Log.Warning($"{Path.GetFileName(path)} can't be read; its copy is used: {e.Message}");
            return last;
        }
        var copy = TryRead(BackupOf(path), read);
        if (File.Exists(path))
            MoveAside(path, hasCopy: copy != null);
        if (copy != null && !File.Exists(path))
            Copy(BackupOf(path), path);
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
        // A leftover of an interrupted write would keep its own access rights.
        File.Delete(fresh);
        using (var file = new FileStream(fresh, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        File.Move(fresh, path, overwrite: true);
        BackUp(path);
    }

    /// <summary>Restricts the file to its owner; creates it if necessary.</summary>
    public static void RestrictToOwner(string path)
    {
        using (File.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite))
        {
        }
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, OwnerOnly);
    }

    private static void MoveAside(string path, bool hasCopy)
    {
        var instead = hasCopy ? "its last good copy is used" : "there is no good copy";
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
            Log.Warning($"{Path.GetFileName(path)} is damaged and kept as {Path.GetFileName(path)}.damaged; {instead}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(path)} is damaged and can't be moved aside; {instead}: {e.Message}");
        }
    }

    private static string BackupOf(string path) => path + ".last";

    /// <summary>Whether the backup was made after the last write; a copy keeps the file's time. An older one could lead back to a former
    /// account.</summary>
    private static bool HasCurrentBackup(string path) => File.GetLastWriteTimeUtc(BackupOf(path)) == File.GetLastWriteTimeUtc(path);

    /// <summary>Updates the backup if it differs, or if only its time does, as in a folder that was copied.</summary>
    private static void BackUp(string path) => Copy(path, BackupOf(path));

    /// <summary>The copy has the file's access rights. A failure leaves what was there.</summary>
    private static void Copy(string path, string to)
    {
        var fresh = to + ".new";
        try
        {
            if (File.GetLastWriteTimeUtc(to) == File.GetLastWriteTimeUtc(path)
                && File.ReadAllBytes(path).AsSpan().SequenceEqual(File.ReadAllBytes(to)))
                return;
            File.Copy(path, fresh, overwrite: true);
            File.Move(fresh, to, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Copying {Path.GetFileName(path)} to {Path.GetFileName(to)} failed: {e.Message}");
        }
    }

    private static T? TryRead<T>(string path, Func<byte[], T?> read) where T : class
    {
        if (!File.Exists(path))
            return null;
        var content = File.ReadAllBytes(path);
        try
        {
            return read(content);
        }
        catch (Exception)
        {
            // Parsers may throw anything on damaged content.
            return null;
        }
    }
}
