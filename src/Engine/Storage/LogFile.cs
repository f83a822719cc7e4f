using System.Globalization;

namespace Duskroll.Engine.Storage;

/// <summary>Keeps the log of a run in a folder, beside that of the run before.</summary>
public sealed class LogFile : IDisposable
{
    public const string Name = "log.txt";
    public const string FormerName = "log-before.txt";

    /// <summary>An error in every frame would fill the disk.</summary>
    private const int MostLines = 100_000;

    private readonly StreamWriter? _file;
    private int _lines;

    public LogFile(string folder)
    {
        var path = Path.Combine(folder, Name);
        try
        {
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, FormerName), overwrite: true);
            _file = new StreamWriter(path) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The log can't be kept: {e.Message}");
            return;
        }
        Log.Written += Write;
    }

    public void Write(Log.Level level, string text)
    {
        if (_file == null)
            return;
        lock (_file)
        {
            if (_lines == MostLines)
                return;
            _lines++;
            try
            {
                _file.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff} {level}: {text}"));
            }
            catch (IOException)
            {
                // The disk is full. The game goes on.
                _lines = MostLines;
            }
        }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        if (_file == null)
            return;
        lock (_file)
        {
            _lines = MostLines;
            _file.Dispose();
        }
    }
}
