/*
 * Turns the calls of the analytics interfaces into Told records that carry a service label, so one
 * queue shows in which order events went to the different services. The event methods convert
 * their parameters to pairs of key and value and end in Record, which copies them, makes room in
 * the queue and writes the record to the file. Track and TrackFirst go through
 * RecordWithProperties first, which adds the dynamic properties of that moment. The queue and the
 * writer are shared without a lock, so calls must not overlap.
 */
using System.Globalization;
using Duskroll.Services.Modules.AnalyticsModule;

namespace Duskroll.Services.Modules;

/// <summary>A local implementation of all analytics services. Keeps the last events in memory and optionally writes them to a
/// file.</summary>
public sealed class EventRecorder(string? file = null)
    : IFirebaseAnalytics, IFacebookEvents, IAppsFlyer, IThinkingData, IAnalyticsLogger, IDisposable
{
    private const int MaxEvents = 1000;

    private readonly Queue<Told> _told = new();
    /// <summary>
    /// Appends, so records of earlier runs stay in the file. AutoFlush pushes each line out at
    /// once, which keeps the last events readable after a crash.
    /// </summary>
    private readonly StreamWriter? _file = file == null ? null : new StreamWriter(file, append: true) { AutoFlush = true };
    private Func<IReadOnlyDictionary<string, object?>>? _dynamicProperties;

    [ForTests]
    public IReadOnlyCollection<Told> Events => _told;

    /// <summary>True when events are written to a file.</summary>
    public bool HasFile => _file != null;

    public bool IsInitialized => true;

    public void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters) =>
        Record("firebase", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    /// <summary>
    /// Null parameters are recorded as an empty list.
    /// </summary>
    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters, bool timed) =>
        Record("log", name, (parameters ?? new Dictionary<string, object?>()).Select(p => (p.Key, p.Value)), timed);

    public void LogAppEvent(string name, IReadOnlyDictionary<string, object> parameters) =>
        Record("facebook", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    public void SetCustomerUserId(string id) => Record("appsflyer", "customer user id", [("id", id)]);

    public void SendEvent(string name, IReadOnlyDictionary<string, string> parameters) =>
        Record("appsflyer", name, parameters.Select(p => (p.Key, (object?)p.Value)));

    public void Login(string accountId) => Record("thinkingdata", "login as", [("id", accountId)]);

    public void Track(string name, IReadOnlyDictionary<string, object?> parameters) => RecordWithProperties(name, parameters);

    /// <summary>
    /// The suffix in the name is what tells this event from one sent with Track.
    /// </summary>
    public void TrackFirst(string name, IReadOnlyDictionary<string, object?> parameters) =>
        RecordWithProperties($"{name} (first)", parameters);

    public void SetUser(IReadOnlyDictionary<string, object?> properties) =>
        Record("thinkingdata", "user set", properties.Select(p => (p.Key, p.Value)));

    public void SetUserOnce(IReadOnlyDictionary<string, object?> properties) =>
        Record("thinkingdata", "user set once", properties.Select(p => (p.Key, p.Value)));

    public void AddToUser(IReadOnlyDictionary<string, object?> amounts) =>
        Record("thinkingdata", "user add", amounts.Select(p => (p.Key, p.Value)));

    public void SetDynamicProperties(Func<IReadOnlyDictionary<string, object?>> properties) => _dynamicProperties = properties;

    public void Dispose() => _file?.Dispose();

    /// <summary>
    /// Calls the function anew for each event, so the values are those at the time of sending. A
    /// key that is in both collections appears twice, with the event's own value first.
    /// </summary>
    private void RecordWithProperties(string name, IReadOnlyDictionary<string, object?> parameters) =>
        Record(
            "thinkingdata", name,
            parameters.Concat(_dynamicProperties?.Invoke() ?? new Dictionary<string, object?>()).Select(p => (p.Key, p.Value)));

    private void Record(string service, string name, IEnumerable<(string Key, object? Value)> parameters, bool countsOnce = false)
    {
        // Copy the parameters, since callers may reuse their collection.
        var told = new Told(service, name, [.. parameters], countsOnce);
        // The 1001st event pushes out the first, so the count stays at 1000. The file isn't
        // trimmed.
        if (_told.Count == MaxEvents)
            _told.Dequeue();
        _told.Enqueue(told);
        _file?.WriteLine(told);
    }

    /// <summary>An event as it was sent. <paramref name="CountsOnce"/> marks those that only count once per device.</summary>
    public sealed record Told(string Service, string Name, IReadOnlyList<(string Key, object? Value)> Parameters, bool CountsOnce)
    {
        /// <summary>
        /// Without parameters the text would end in a space, which TrimEnd removes: "firebase
        /// start".
        /// </summary>
        public override string ToString() =>
            $"{Service} {Name}{(CountsOnce ? " (once)" : "")} {string.Join(", ", Parameters.Select(p => $"{p.Key}={TextOf(p.Value)}"))}"
                .TrimEnd();

        /// <summary>
        /// A list of "a" and "b" becomes "a|b". The invariant culture writes 1.5 with a point on
        /// every system, and null becomes empty text.
        /// </summary>
        private static string? TextOf(object? value) =>
            value is List<string> texts ? string.Join('|', texts) : Convert.ToString(value, CultureInfo.InvariantCulture);
    }
}
