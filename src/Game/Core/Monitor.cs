using Duskroll.Engine.Platform;

namespace Duskroll.Core;

/// <summary>Reports the technical events of one part of the game, under its name.</summary>
public sealed class Monitor(string id, IReadOnlyDictionary<string, string>? defaultParameters = null)
{
    public string Id { get; } = id;

    public IReadOnlyDictionary<string, string> DefaultParameters { get; } = defaultParameters ?? new Dictionary<string, string>();

    /// <summary>A given parameter replaces the default of its name; empty ones are left out.</summary>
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
