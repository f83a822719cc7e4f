using System.Globalization;

namespace Duskroll.Core.Unused.Saves;

/// <summary>The object keys met so far: one that comes again is written as "$" and its number.</summary>
public sealed class KeyStore
{
    private const int DeepestNesting = 200;

    private readonly List<string> _keys = [];
    private readonly Dictionary<string, int> _numbers = [];

    /// <summary>Answers what to write for a key.</summary>
    public string Add(string key) =>
        _numbers.TryGetValue(key, out var number) ? string.Create(CultureInfo.InvariantCulture, $"${number}") : Keep(key);

    /// <summary>Answers the key that was written as this text.</summary>
    public string Get(string text)
    {
        if (text.StartsWith('$') && int.TryParse(text.AsSpan(1), CultureInfo.InvariantCulture, out var number) && number != -1)
            return _keys[number];
        return _numbers.ContainsKey(text) ? text : Keep(text);
    }

    /// <summary>Counts the objects and arrays around the value that is read next: a damaged file may hold more than the stack
    /// does.</summary>
    internal int Depth
    {
        get;
        set => field = value <= DeepestNesting
            ? value
            : throw new InvalidDataException($"Values lie more than {DeepestNesting} deep in one another");
    }

    private string Keep(string key)
    {
        _numbers[key] = _keys.Count;
        _keys.Add(key);
        return key;
    }
}
