using System.Globalization;

namespace Duskroll.Engine.Storage;

/// <summary>Writes the log to a file. The logs of the last runs are kept: the previous one as "-before.txt", older ones as "-before-2.txt"
/// and so on.</summary>
public sealed class LogFile : IDisposable
{
    /// <summary>Limit that keeps an error in every frame from filling the disk.</summary>
    private const int MaxLines = 100_000;

    /// <summary>Number of former runs whose logs are kept.</summary>
    private const int MaxFormer = 4;

    private readonly StreamWriter? _file;
    private int _lines;

    /// <summary>Programs that share a folder need different names.</summary>
    public LogFile(string folder, string name = "log")
    {
        var path = Path.Combine(folder, $"{name}.txt");
        try
        {
            // Fails while another program writes this log, which would otherwise be moved away.
            using (File.Open(path, FileMode.OpenOrCreate, FileAccess.Write))
            {
            }
            if (new FileInfo(path).Length > 0)
                KeepFormer(folder, name);
            _file = new StreamWriter(path) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Opening {path} failed, the log isn't written: {e.Message}");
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
        if (_file == null || !Filter(level))
            return;
        lock (_file)
        {
            if (_lines == MaxLines)
                return;
            try
            {
                _file.WriteLine(Format(level, text));
                _lines++;
            }
            catch (IOException)
            {
                // The disk is full. Later entries are written once there is room again.
            }
        }
    }

    /// <summary>Renames each log to that of one run earlier.</summary>
    private static void KeepFormer(string folder, string name)
    {
        for (var age = MaxFormer; age > 0; age--)
        {
            if (PathOf(age - 1) is var newer && File.Exists(newer))
                File.Move(newer, PathOf(age), overwrite: true);
        }

        string PathOf(int age) => Path.Combine(folder, name + age switch { 0 => "", 1 => "-before", _ => $"-before-{age}" } + ".txt");
    }

    public void Dispose()
    {
        Log.Written -= Write;
        if (_file == null)
            return;
        lock (_file)
        {
            _lines = MaxLines;
            try
            {
                _file.Dispose();
            }
            catch (IOException)
            {
                // The disk is still full: the last entry is lost.
            }
        }
    }
}
