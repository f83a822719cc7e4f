namespace Duskroll.Engine;

/// <summary>The run's log: one line an entry, and whatever a test or a crash report listens for.</summary>
public static class Log
{
    public enum Level { Info, Warning, Error }

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<Level, string>? Written;

    /// <summary>What is worth a line on the console; a program whose console is its face lowers it.</summary>
    public static Level ConsoleLevel { get; set; } = Level.Error;

    public static void Info(string text) => Write(Level.Info, text);

    public static void Warning(string text) => Write(Level.Warning, text);

    public static void Error(string text) => Write(Level.Error, text);

    public static void Error(string what, Exception error) => Write(Level.Error, $"{what}: {error}");

    private static void Write(Level level, string text)
    {
        if (level >= ConsoleLevel)
            Console.Error.WriteLine(level == Level.Info ? text : $"{level}: {text}");
        Written?.Invoke(level, text);
        Host.Report(level, text);
    }
}
