namespace Duskroll.Services.Modules;

/// <summary>What would go out with the report of a crash: who played where, and the last things that happened.</summary>
public sealed class CrashReport
{
    private const int Most = 200;

    private readonly Queue<string> _lines = new();

    public IReadOnlyCollection<string> Lines => _lines;

    public Dictionary<string, string> Keys { get; } = [];

    public void Add(string line)
    {
        if (!Host.Current.Get<EventServices>().FirebaseEnabled)
            return;
        if (_lines.Count == Most)
            _lines.Dequeue();
        _lines.Enqueue(line);
    }
}
