namespace Duskroll.Services.Modules.AnalyticsModule;

public interface IAnalyticsLogger
{
    /// <summary>Logs an event. A timed one counts only once.</summary>
    void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed);
}
