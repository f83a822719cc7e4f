using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Threading;

namespace Duskroll.Engine.Storage;

/// <summary>Writes the log to a file, and starts a new one when it is full. The last files, also those of former runs, are kept: the
/// previous one as "-before.txt", older ones as "-before-2.txt" and so on.</summary>
public sealed class LogFile : IDisposable
{
    /// <summary>Maximum number of entries in a file. With <see cref="MaxFormer"/> it keeps an error in every frame from filling the
    /// disk.</summary>
    private const int MaxEntries = 100_000;

    /// <summary>Number of former files that are kept.</summary>
    private const int MaxFormer = 4;

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly string _name;
    private StreamWriter? _file;
    private int _entries;
    private bool _isDisposed;

    /// <summary>Programs that share a folder need different names.</summary>
    public LogFile(string folder, string name = "log")
    {
        (_folder, _name) = (folder, name);
        try
        {
            Open();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Opening {PathOf(0)} failed, the log isn't written: {e.Message}");
            return;
        }
        Log.Written += Write;
    }

    /// <summary>Returns whether an entry of this level is written. Called on the thread that logs.</summary>
    public Func<Log.Level, bool> Filter { get; init; } = static _ => true;

    public static string Format(Log.Level level, string text) =>
        string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss.fff} {level}: {text}");

    public void Write(Log.Level level, string text)
    {
        if (!Filter(level))
            return;
        lock (_lock)
        {
            if (_isDisposed)
                return;
            try
            {
                if (_entries == MaxEntries)
                    Close();
                if (_file == null)
                    Open();
                _file.WriteLine(Format(level, text));
                _entries++;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // The disk is full. Later entries are written once there is room again.
            }
        }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (_lock)
        {
            _isDisposed = true;
            Close();
        }
    }

    private string PathOf(int age) => Path.Combine(_folder, _name + age switch { 0 => "", 1 => "-before", _ => $"-before-{age}" } + ".txt");

    [MemberNotNull(nameof(_file))]
    private void Open()
    {
        var path = PathOf(0);
        // Fails while another program writes this log, which would otherwise be moved away.
        using (File.Open(path, FileMode.OpenOrCreate, FileAccess.Write))
        {
        }
        if (new FileInfo(path).Length > 0)
            KeepFormer();
        (_file, _entries) = (new StreamWriter(path) { AutoFlush = true }, 0);
    }

    private void Close()
    {
        var file = _file;
        _file = null;
        try
        {
            file?.Dispose();
        }
        catch (IOException)
        {
            // The disk is still full: the last entry is lost.
        }
    }

    /// <summary>Renames each file to the next older one, up to the first gap: repeated attempts must not push out the older ones.</summary>
    private void KeepFormer()
    {
        var free = Enumerable.Range(1, MaxFormer).FirstOrDefault(age => !File.Exists(PathOf(age)), MaxFormer);
        for (var age = free; age > 0; age--)
            File.Move(PathOf(age - 1), PathOf(age), overwrite: true);
    }
}
