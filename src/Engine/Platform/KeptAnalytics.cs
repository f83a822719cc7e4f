/*
 * Holds events in a queue in the order they were sent, up to a fixed number.
 */
namespace Duskroll.Engine.Platform;

/// <summary>Records the latest analytics events and sends nothing.</summary>
public sealed class KeptAnalytics : IAnalytics
{
    private const int Most = 1000;

    private readonly Queue<(string Name, IReadOnlyDictionary<string, object> Parameters)> _events = new();

    public void Send(string name, IReadOnlyDictionary<string, object> parameters)
    {
        // Makes room first, so event 1001 pushes out event 1.
        if (_events.Count == Most)
            _events.Dequeue();
        _events.Enqueue((name, parameters));
    }
}
