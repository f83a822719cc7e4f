/*
 * Forwards messages and exceptions to the handler registered with the current host. The formatting
 * variants first build their text, then take the same path as plain messages, so they do that work
 * even when the handler drops the result.
 */
using System.Globalization;

namespace Duskroll.Battle.Net;

/// <summary>Log of a match's authority. Messages are discarded unless the run sets a <see cref="LogHandler"/>; exceptions are always
/// logged.</summary>
public static class ServerLogger
{
    /// <summary>
    /// Looked up on each call, not cached, so that a message goes to the host that is current at
    /// that moment.
    /// </summary>
    private static LogHandler Handler => Host.Current.Get<LogHandler>();

    /// <summary>
    /// Needs the Engine prefix, because the method Log hides the class of that name here.
    /// </summary>
    public static void Log(string text, object? context = null) => Handler.Log(Engine.Log.Level.Info, text, context);

    public static void LogWarning(string text, object? context = null) => Handler.Log(Engine.Log.Level.Warning, text, context);

    public static void LogError(string text, object? context = null) => Handler.Log(Engine.Log.Level.Error, text, context);

    [Unused]
    public static void LogFormat(string format, params object?[] args) => Log(Format(format, args));

    [Unused]
    public static void LogWarningFormat(string format, params object?[] args) => LogWarning(Format(format, args));

    [Unused]
    public static void LogErrorFormat(string format, params object?[] args) => LogError(Format(format, args));

    [Unused]
    public static void LogException(Exception exception, object? context = null) => Handler.LogException(exception, context);

    /// <summary>
    /// Keeps numbers independent of the machine's language: 1.5 never becomes "1,5".
    /// </summary>
    private static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);

    public class LogHandler
    {
        public virtual void Log(Log.Level level, string text, object? context)
        {
        }

        public virtual void LogException(Exception exception, object? context) =>
            Engine.Log.Error(context?.ToString() ?? "Match", exception);
    }
}
