namespace Duskroll.Services.Modules.AnalyticsModule;

public interface IAnalyticsLogger
{
    /// A timed event counts once.
    void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed);
}
