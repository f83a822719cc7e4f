using System.Text.Json.Nodes;

namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>Converts parsed JSON to a record. Null becomes null; for value types it throws.</summary>
    [Unused]
    public static T? DeserializeObject<T>(this JsonNode? json) => (T?)Json.Strategy.DeserializeObject(json, typeof(T));

    [Unused]
    public static JsonArray ToJson<T>(this IList<T> items) => items.ToJson(i => i);

    [Unused]
    public static JsonArray ToJson<T, R>(this IList<T> items, Func<T, R> map) => [.. items.Select(i => Json.Write(map(i)))];

    [Unused]
    public static JsonObject ToJson<K, V>(this IDictionary<K, V> items) => items.ToJson(k => k!.ToString()!, v => v);

    /// <summary>When two keys have the same name, the later one wins.</summary>
    [Unused]
    public static JsonObject ToJson<K, V, R>(this IDictionary<K, V> items, Func<K, string> mapKey, Func<V, R> map)
    {
        var json = new JsonObject();
        foreach (var (key, value) in items)
            json[mapKey(key)] = Json.Write(map(value));
        return json;
    }
}
