namespace Duskroll.Services.Modules;

/// <summary>What a crash leaves in the log: who played where, and the last things that happened.</summary>
public sealed class CrashReport
{
    private const int Most = 200;

    private readonly SortedDictionary<string, string> _keys = [];
    private readonly Queue<string> _lines = new();

    public void Set(string key, string value) => _keys[key] = value;

    public void Add(string line)
    {
        if (_lines.Count == Most)
            _lines.Dequeue();
        _lines.Enqueue(line);
    }

    public override string ToString() => string.Join('\n', [.. _keys.Select(static entry => $"{entry.Key}: {entry.Value}"), .. _lines]);
}
