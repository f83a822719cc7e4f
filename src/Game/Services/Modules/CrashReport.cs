namespace Duskroll.Services.Modules;

/// <summary>Context for a crash: key values such as the player and the scene, and the last log lines.</summary>
public sealed class CrashReport
{
    private const int MaxLines = 200;

    private readonly SortedDictionary<string, string> _keys = [];
    private readonly Queue<string> _lines = new();

    public void Set(string key, string value) => _keys[key] = value;

    public void Add(string line)
    {
        if (_lines.Count == MaxLines)
            _lines.Dequeue();
        _lines.Enqueue(line);
    }

    public override string ToString() => string.Join('\n', [.. _keys.Select(static entry => $"{entry.Key}: {entry.Value}"), .. _lines]);
}
