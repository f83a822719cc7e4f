using System.Globalization;
using System.Text;

namespace Duskroll.Engine;

/// <summary>The run's log: one line an entry, and whatever a test or a crash report listens for.</summary>
public static class Log
{
    private const int LongestLine = 1000;
    private const int LongestEntry = 16_000;

    public enum Level { Info, Warning, Error }

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<Level, string>? Written;

    /// <summary>What is worth a line on the console; a program whose console is its face lowers it.</summary>
    public static Level ConsoleLevel { get; set; } = Level.Error;

    public static void Info(string text) => Write(Level.Info, text);

    public static void Warning(string text) => Write(Level.Warning, text);

    public static void Error(string text) => Write(Level.Error, text);

    public static void Error(string what, Exception error) => Write(Level.Error, $"{what}: {error}");

    internal static void Write(Level level, string text)
    {
        text = Tame(text);
        if (level >= ConsoleLevel)
            Console.Error.WriteLine(level == Level.Info ? text : $"{level}: {text}");
        Written?.Invoke(level, text);
        Host.Report(level, text);
    }

    /// <summary>Some of it may have been said by strangers. What would colour the console or turn its letters around is shown as a sign,
    /// what follows a line's end doesn't look like another entry, and what is too long is cut.</summary>
    private static string Tame(string text)
    {
        if (text.Length <= LongestLine && !text.Any(IsUnseen))
            return text;
        var (tame, line) = (new StringBuilder(), 0);
        foreach (var letter in text)
        {
            line = letter == '\n' ? 0 : line + 1;
            if (tame.Length > LongestEntry)
                break;
            if (letter == '\n')
                tame.Append("\n    ");
            else if (line <= LongestLine && letter != '\r')
                tame.Append(IsUnseen(letter) ? '\uFFFD' : letter);
            else if (line == LongestLine + 1)
                tame.Append('…');
        }
        return tame.ToString();
    }

    private static bool IsUnseen(char letter) => char.IsControl(letter)
        || char.GetUnicodeCategory(letter) is UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;
}
