using Duskroll.Engine.Platform;

namespace Duskroll.Core;

/// <summary>Sends technical events to analytics, with a prefix for the subsystem.</summary>
public sealed class Monitor(string id, IReadOnlyDictionary<string, string>? defaultParameters = null)
{
    public string Id { get; } = id;

    public IReadOnlyDictionary<string, string> DefaultParameters { get; } = defaultParameters ?? new Dictionary<string, string>();

    /// <summary>Parameters override defaults of the same name. Empty ones are omitted.</summary>
    public void LogEvent(string eventId, IEnumerable<KeyValuePair<string, string>>? parameters = null)
    {
        var merged = new Dictionary<string, object>();
        foreach (var (key, value) in DefaultParameters.Concat(parameters ?? []))
        {
            if (value != "")
                merged[key] = value;
        }
        Host.Current.Get<PlatformServices>().Analytics.Send($"{Id}.{eventId}", merged);
    }
}
