using System.Globalization;
using Duskroll.Services.Modules.AnalyticsModule;

namespace Duskroll.Services.Modules;

/// <summary>Stands in for the services that events are told to: it keeps the last ones, and writes them to a file when it has
/// one.</summary>
public sealed class EventRecorder(string? file = null)
    : IFirebaseAnalytics, IFacebookEvents, IAppsFlyer, IThinkingData, IAnalyticsLogger, IDisposable
{
    private const int Most = 1000;

    private readonly Queue<Told> _told = new();
    private readonly StreamWriter? _file = file == null ? null : new StreamWriter(file, append: true) { AutoFlush = true };
    private Func<IReadOnlyDictionary<string, object?>>? _dynamicProperties;

    [ForTests]
    public IReadOnlyCollection<Told> Events => _told;

    /// <summary>Whether somebody wants to read all of it.</summary>
    public bool HasFile => _file != null;

    public bool IsInitialized => true;

    public string DeviceId { get; } = Guid.NewGuid().ToString();

    public void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters) =>
        Keep("firebase", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Keep("log", name, (parameters ?? new Dictionary<string, object?>()).Select(p => (p.Key, p.Value)), timed);

    public void LogAppEvent(string name, IReadOnlyDictionary<string, object> parameters) =>
        Keep("facebook", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    public void SetCustomerUserId(string id) => Keep("appsflyer", "customer user id", [("id", id)]);

    public void SendEvent(string name, IReadOnlyDictionary<string, string> parameters) =>
        Keep("appsflyer", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    public void Login(string accountId) => Keep("thinkingdata", "login as", [("id", accountId)]);

    public void Track(string name, IReadOnlyDictionary<string, object?> parameters) => KeepWithProperties(name, parameters);

    public void TrackFirst(string name, IReadOnlyDictionary<string, object?> parameters) =>
        KeepWithProperties($"{name} (first)", parameters);

    public void SetUser(IReadOnlyDictionary<string, object?> properties) =>
        Keep("thinkingdata", "user set", properties.Select(p => (p.Key, p.Value)));

    public void SetUserOnce(IReadOnlyDictionary<string, object?> properties) =>
        Keep("thinkingdata", "user set once", properties.Select(p => (p.Key, p.Value)));

    public void AddToUser(IReadOnlyDictionary<string, object?> amounts) =>
        Keep("thinkingdata", "user add", amounts.Select(p => (p.Key, p.Value)));

    public void SetDynamicProperties(Func<IReadOnlyDictionary<string, object?>> properties) => _dynamicProperties = properties;

    public void Dispose() => _file?.Dispose();

    private void KeepWithProperties(string name, IReadOnlyDictionary<string, object?> parameters) =>
        Keep(
            "thinkingdata", name,
            parameters.Concat(_dynamicProperties?.Invoke() ?? new Dictionary<string, object?>()).Select(p => (p.Key, p.Value)));

    private void Keep(string service, string name, IEnumerable<(string Key, object? Value)> parameters, bool countsOnce = false)
    {
        // Callers go on with their own map.
        var told = new Told(service, name, [.. parameters], countsOnce);
        if (_told.Count == Most)
            _told.Dequeue();
        _told.Enqueue(told);
        _file?.WriteLine(told);
    }

    /// <summary>Some count only the first time on a device, whoever tells them again.</summary>
    public sealed record Told(string Service, string Name, IReadOnlyList<(string Key, object? Value)> Parameters, bool CountsOnce)
    {
        public override string ToString() =>
            $"{Service} {Name}{(CountsOnce ? " (once)" : "")} {string.Join(", ", Parameters.Select(p => $"{p.Key}={TextOf(p.Value)}"))}"
                .TrimEnd();

        private static string? TextOf(object? value) =>
            value is List<string> texts ? string.Join('|', texts) : Convert.ToString(value, CultureInfo.InvariantCulture);
    }
}
