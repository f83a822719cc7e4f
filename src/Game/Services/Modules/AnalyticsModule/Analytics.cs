/*
 * Distributes events along two separate paths. LogEvent passes them at once to the loggers that
 * OnCreated builds from the settings, while LogFirebaseEvent queues them for Firebase and sends
 * them directly to Facebook and AppsFlyer. The queue is emptied by one routine, Send, which
 * Enqueue starts when none is running. Calls to loggers and services go through Guard, so that a
 * failure in one doesn't keep the event from the others.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Services.Modules.AnalyticsModule;

/// <summary>Sends events to the configured loggers and to the external services.</summary>
public sealed class Analytics : AutoCreateManager<Analytics>
{
    private const string LastSessionTimeKey = "analytics-lastsessiontime";
    private const string InstallVersionKey = "AnalyticsInstallVersion";

    /// <summary>
    /// Settings name a logger by its class name, so a new logger type can only be enabled after it
    /// gets an entry here.
    /// </summary>
    private static readonly Dictionary<string, Func<IAnalyticsLogger>> _kinds = new()
    {
        [nameof(ConsoleAnalyticsLogger)] = static () => new ConsoleAnalyticsLogger(),
        [nameof(CrashlyticsAnalyticsLogger)] = static () => new CrashlyticsAnalyticsLogger(),
    };

    private readonly Monitor _monitor = new("Analytics");
    private readonly Queue<(string Name, IReadOnlyList<KeyValuePair<string, object>> Parameters)> _firebaseQueue = new();
    /// <summary>
    /// True while Send is running; it keeps Enqueue from starting a second routine, which would
    /// break the limit of one event per frame.
    /// </summary>
    private bool _isSending;

    /// <summary>End of the last session.</summary>
    public static DateTime LastSession
    {
        // A missing or unreadable value gives the current time, as if the last session had just
        // ended. The "O" format and RoundtripKind keep the UTC kind through saving and loading.
        get => DateTime.TryParse(
            Host.Current.Get<Preferences>().GetText(LastSessionTimeKey), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind,
            out var time)
            ? time
            : AppDateTime.UtcNow;
        set => Host.Current.Get<Preferences>().Set(LastSessionTimeKey, value.ToString("O", CultureInfo.InvariantCulture));
    }

    public List<IAnalyticsLogger> Loggers { get; } = [];

    private static EventServices Services => Host.Current.Get<EventServices>();

    /// <summary>Sends an event to all loggers. Errors of a logger are only logged.</summary>
    public static void LogEvent(string eventId, IReadOnlyDictionary<string, object?>? parameters, bool oneTime)
    {
        // Without an instance the event is dropped.
        foreach (var logger in Instance?.Loggers ?? [])
            Guard(eventId, () => logger.LogEvent(eventId, parameters, oneTime));
    }

    /// <summary>Sends an event to three services. The first one gets at most one event per frame.</summary>
    public static void LogFirebaseEvent(
        string eventId, IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, long> numbers,
        IReadOnlyDictionary<string, double> amounts)
    {
        var all = texts.Select(p => KeyValuePair.Create(p.Key, (object)p.Value))
            .Concat(numbers.Select(p => KeyValuePair.Create(p.Key, (object)p.Value)))
            .Concat(amounts.Select(p => KeyValuePair.Create(p.Key, (object)p.Value))).ToList();
        // Firebase parameters are prefixed with the event: key "id" of event "level" becomes
        // "level_id". The other services get the plain keys.
        Instance?.Enqueue(eventId, [.. all.Select(p => KeyValuePair.Create($"{eventId}_{p.Key}", p.Value))]);
        var merged = new Dictionary<string, object>();
        // If a key occurs in several dictionaries, the last one wins: amounts replace numbers, and
        // numbers replace texts.
        foreach (var (key, value) in all)
            merged[key] = value;
        // Nothing is queued for Facebook, so events before its initialization don't reach it.
        if (Services.Facebook.IsInitialized)
            Guard(eventId, () => Services.Facebook.LogAppEvent(eventId, merged));
        Guard(
            eventId,
            () => Services.AppsFlyer.SendEvent(
                eventId, merged.ToDictionary(p => p.Key, p => Convert.ToString(p.Value, CultureInfo.InvariantCulture)!)));
    }

    /// <summary>Does nothing: events have no headers.</summary>
    public static void SetHeaderModifier(string key, object? value)
    {
    }

    public void LogMonitorEvent(string eventId, IReadOnlyDictionary<string, string> parameters) => _monitor.LogEvent(eventId, parameters);

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var wanted in AnalyticsData.Data.AvailableAnalyticsLoggers.Where(l => l.Enable))
        {
            // Only the part after the last dot counts, so "Some.Space.ConsoleAnalyticsLogger"
            // finds ConsoleAnalyticsLogger. Unknown names are reported to the monitor and skipped.
            if (_kinds.GetValueOrDefault(wanted.Logger.Split('.')[^1]) is { } make)
                Loggers.Add(make());
            else
                LogMonitorEvent("faildToInstantiate", new Dictionary<string, string> { ["logger"] = wanted.Logger });
        }
        if (Services.Recorder.HasFile)
            Loggers.Add(Services.Recorder);
    }

    protected override void OnStart()
    {
        var preferences = Host.Get<Preferences>();
        var old = preferences.GetText(InstallVersionKey);
        if (old != BuildInfo.BuildNumber)
            LogEvent("AppUpdate", new Dictionary<string, object?> { ["OldVersion"] = old }, false);
        // Saved after the comparison, so that the update event is sent once per build and not at
        // each start.
        preferences.Set(InstallVersionKey, BuildInfo.BuildNumber);
    }

    protected override void OnPaused() => LastSession = AppDateTime.UtcNow;

    private static void Guard(string eventId, Action tell)
    {
        try
        {
            tell();
        }
        catch (Exception e)
        {
            Log.Warning($"Sending the event {eventId} to a service failed: {e.Message}");
        }
    }

    private void Enqueue(string name, IReadOnlyList<KeyValuePair<string, object>> parameters)
    {
        _firebaseQueue.Enqueue((name, parameters));
        if (!_isSending)
            StartRoutine(Send());
    }

    private IEnumerator Send()
    {
        _isSending = true;
        while (_firebaseQueue.Count > 0)
        {
            // Checked before each event and before it is dequeued, so events wait in the queue
            // until Firebase is enabled.
            while (!Services.FirebaseEnabled)
                yield return Wait.Seconds(1);
            // Taken out before sending, so an event that fails is logged by Guard and not retried.
            var (name, parameters) = _firebaseQueue.Dequeue();
            Guard(name, () => Services.Firebase.LogEvent(name, parameters));
            // Waits for the next frame, even after the last event, so that one arriving meanwhile
            // is sent by this same loop.
            yield return null;
        }
        _isSending = false;
    }
}
