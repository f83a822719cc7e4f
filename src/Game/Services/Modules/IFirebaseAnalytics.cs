namespace Duskroll.Services.Modules;

public interface IFirebaseAnalytics
{
    /// <summary>Each value is a text, a long or a double.</summary>
    void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters);
}
