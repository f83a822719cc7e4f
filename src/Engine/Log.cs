using System.Globalization;
using System.Text;

namespace Duskroll.Engine;

/// <summary>The log: writes to the console and raises <see cref="Written"/> for files, tests and crash reports.</summary>
public static class Log
{
    private const int MaxLineLength = 1000;
    private const int MaxEntryLength = 16_000;

    public enum Level { Debug, Info, Warning, Error }

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<Level, string>? Written;

    /// <summary>Minimum level of lines that are also written to the console; null for none.</summary>
    public static Level? ConsoleLevel { get; set; } = Level.Error;

    public static void Debug(string text) => Write(Level.Debug, text);

    public static void Info(string text) => Write(Level.Info, text);

    public static void Warning(string text) => Write(Level.Warning, text);

    public static void Error(string text) => Write(Level.Error, text);

    public static void Error(string what, Exception error) => Write(Level.Error, $"{what}: {error}");

    /// <summary>Writes a line to the console, unless its terminal was closed.</summary>
    public static void Print(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // Whoever logs has to go on, and a server to save its data.
        }
    }

    internal static void Write(Level level, string text)
    {
        text = Sanitize(text);
        if (level >= ConsoleLevel)
            Print($"{level}: {text}");
        Written?.Invoke(level, text);
        Host.Report(level, text);
    }

    /// <summary>Makes text from untrusted sources safe to log: replaces control characters, indents continuation lines so that they can't
    /// pass for entries, and truncates.</summary>
    private static string Sanitize(string text)
    {
        if (text.Length <= MaxLineLength && !text.Any(IsControlOrInvisible))
            return text;
        var (tame, line) = (new StringBuilder(), 0);
        foreach (var letter in text)
        {
            line = letter == '\n' ? 0 : line + 1;
            if (tame.Length > MaxEntryLength)
                break;
            if (letter == '\n')
                tame.Append("\n    ");
            else if (line <= MaxLineLength && letter != '\r')
                tame.Append(IsControlOrInvisible(letter) ? '\uFFFD' : letter);
            else if (line == MaxLineLength + 1)
                tame.Append('…');
        }
        return tame.ToString();
    }

    private static bool IsControlOrInvisible(char letter) => char.IsControl(letter)
        || char.GetUnicodeCategory(letter) is UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;
}
