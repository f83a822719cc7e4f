namespace Duskroll.Services.Modules.AnalyticsModule;

public interface IAnalyticsLogger
{
    /// <summary>A timed event counts once.</summary>
    void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed);
}
