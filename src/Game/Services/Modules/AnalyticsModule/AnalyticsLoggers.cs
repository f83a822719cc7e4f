using System.Globalization;

namespace Duskroll.Services.Modules.AnalyticsModule;

/// Writes events to the log.
public sealed class ConsoleAnalyticsLogger : IAnalyticsLogger
{
    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Log.Info($"Event: {name} - Timed: {timed}\nParams: {Lines(parameters)}");

    internal static string Lines(IReadOnlyDictionary<string, object?>? parameters) =>
        string.Concat((parameters ?? new Dictionary<string, object?>()).Select(p => $"{p.Key}: {Convert.ToString(p.Value, CultureInfo.InvariantCulture)}\n"));
}

/// Writes events into the report that a crash would bring.
public sealed class CrashlyticsAnalyticsLogger : IAnalyticsLogger
{
    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Host.Current.Get<CrashReport>().Add($"Event: {name} - Timed: {timed}\nParams:\n{ConsoleAnalyticsLogger.Lines(parameters)}");
}
