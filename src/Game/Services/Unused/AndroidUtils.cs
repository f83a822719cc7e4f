using System.Globalization;

namespace Duskroll.Services.Unused;

/// <summary>Converts values for the platform's libraries.</summary>
public static class AndroidUtils
{
    /// <summary>Converts parameters to text, without those whose key or text is empty.</summary>
    public static Dictionary<string, string> HashMapFromDictionary(IReadOnlyDictionary<string, object?>? parameters) =>
        (parameters ?? new Dictionary<string, object?>())
            .Select(static entry => KeyValuePair.Create(entry.Key, Convert.ToString(entry.Value, CultureInfo.InvariantCulture) ?? ""))
            .Where(static entry => entry is { Key.Length: > 0, Value.Length: > 0 })
            .ToDictionary();
}
