using System.Globalization;

namespace Duskroll.Core.Unused.Saves;

/// <summary>Compresses repeated object keys: from the second time on a key is written as "$" and its index.</summary>
public sealed class KeyStore
{
    private const int MaxNesting = 200;

    private readonly List<string> _keys = [];
    private readonly Dictionary<string, int> _numbers = [];

    /// <summary>Returns the text to write for a key.</summary>
    public string Add(string key) =>
        _numbers.TryGetValue(key, out var number) ? string.Create(CultureInfo.InvariantCulture, $"${number}") : AddNew(key);

    /// <summary>Returns the key for a text that was read.</summary>
    public string Get(string text)
    {
        if (text.StartsWith('$') && int.TryParse(text.AsSpan(1), CultureInfo.InvariantCulture, out var number) && number != -1)
            return _keys[number];
        return _numbers.ContainsKey(text) ? text : AddNew(text);
    }

    /// <summary>Current nesting depth while reading. Throws beyond the limit, since a damaged file could overflow the stack.</summary>
    internal int Depth
    {
        get;
        set => field = value <= MaxNesting
            ? value
            : throw new InvalidDataException($"Values lie more than {MaxNesting} deep in one another");
    }

    private string AddNew(string key)
    {
        _numbers[key] = _keys.Count;
        _keys.Add(key);
        return key;
    }
}
