/*
 * Formats analytics events as text, for the log or for the crash report. Both loggers implement
 * IAnalyticsLogger and are created by Analytics; they share Lines, which prints the parameters.
 * The static methods of the crash logger write session and user messages through the same Write
 * method.
 */
using System.Globalization;

namespace Duskroll.Services.Modules.AnalyticsModule;

/// <summary>Writes events to the log.</summary>
public sealed class ConsoleAnalyticsLogger : IAnalyticsLogger
{
    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Log.Info($"Event: {name} - Timed: {timed}\nParams: {Lines(parameters)}");

    /// <summary>
    /// Gives one "key: value" line per parameter, or an empty string for null. The invariant
    /// culture keeps 1.5 as "1.5" on devices in all languages.
    /// </summary>
    internal static string Lines(IReadOnlyDictionary<string, object?>? parameters) =>
        string.Concat(
            (parameters ?? new Dictionary<string, object?>()).Select(
                p => $"{p.Key}: {Convert.ToString(p.Value, CultureInfo.InvariantCulture)}\n"));
}

/// <summary>Writes events to the crash report.</summary>
public sealed class CrashlyticsAnalyticsLogger : IAnalyticsLogger
{
    /// <summary>False, since events are written unchanged.</summary>
    [Unused]
    public static bool IsSmart => false;

    [Unused]
    public static void StartSession(bool isFirstSession) => Write($"StartSession. first session {isFirstSession}");

    [Unused]
    public static void PauseSession() => Write("Session Paused");

    [Unused]
    public static void ResumeSession() => Write("Session Resumed");

    [Unused]
    public static void EndSession() => Write("EndSession");

    [Unused]
    public static void LogEvent(string name, bool timed) => Write($"Event: {name} - Timed: {timed}");

    [Unused]
    public static void EndTimedEvent(string name) => Write($"EndTimedEvent {name}");

    [Unused]
    public static void SetUserAttributes(IReadOnlyDictionary<string, object?> attributes) =>
        Write($"Set user attributes: {ConsoleAnalyticsLogger.Lines(attributes)}");

    /// <summary>
    /// Analytics passes its oneTime flag as timed, which is only printed here and doesn't suppress
    /// repeated events.
    /// </summary>
    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Write($"Event: {name} - Timed: {timed}\nParams:\n{ConsoleAnalyticsLogger.Lines(parameters)}");

    private static void Write(string line) => App.CrashlyticsLog(line);
}
