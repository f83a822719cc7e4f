namespace Duskroll.Services.Modules;

public interface IFirebaseAnalytics
{
    /// <summary>Values are strings, longs or doubles.</summary>
    void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters);
}
