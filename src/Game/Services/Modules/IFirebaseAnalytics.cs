namespace Duskroll.Services.Modules;

public interface IFirebaseAnalytics
{
    /// Each value is a text, a long or a double.
    void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters);
}
