using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Who waits for which response, and who listens to which push. Used by the game's thread and by the network's.</summary>
internal sealed class EventManager : IDisposable
{
    private readonly System.Threading.Lock _lock = new();
    private readonly Dictionary<uint, Action<JsonObject?>> _callBackMap = [];
    private readonly Dictionary<string, List<Action<JsonObject?>>> _eventMap = [];
    private int _answering;
    private bool _disposed;

    /// <summary>Whether somebody has no response yet, or is being told of it just now.</summary>
    public bool IsAnyWaiting
    {
        get
        {
            lock (_lock)
                return _callBackMap.Count + _answering > 0;
        }
    }

    /// <summary>False when the id still waits for its response. When there will be no response any more, the callback gets nothing
    /// at once.</summary>
    public bool AddCallBack(uint id, Action<JsonObject?> callback)
    {
        lock (_lock)
        {
            if (!_disposed)
                return _callBackMap.TryAdd(id, callback);
        }
        Call(callback, null);
        return true;
    }

    public void InvokeCallBack(uint id, JsonObject data)
    {
        Action<JsonObject?>? callback;
        lock (_lock)
        {
            if (!_callBackMap.Remove(id, out callback))
                return;
            _answering++;
        }
        Call(callback, data);
        lock (_lock)
            _answering--;
    }

    public void AddOnEvent(string route, Action<JsonObject?> handler)
    {
        lock (_lock)
        {
            if (!_eventMap.TryGetValue(route, out var handlers))
                _eventMap[route] = handlers = [];
            handlers.Add(handler);
        }
    }

    public void InvokeOnEvent(string route, JsonObject data)
    {
        Action<JsonObject?>[] handlers;
        lock (_lock)
            handlers = _eventMap.TryGetValue(route, out var found) ? [.. found] : [];
        foreach (var handler in handlers)
            Call(handler, data);
    }

    /// <summary>Whoever still waits gets nothing.</summary>
    public void Dispose()
    {
        Action<JsonObject?>[] waiting;
        lock (_lock)
        {
            _disposed = true;
            waiting = [.. _callBackMap.Values];
            _callBackMap.Clear();
            _eventMap.Clear();
        }
        foreach (var callback in waiting)
            Call(callback, null);
    }

    private static void Call(Action<JsonObject?> callback, JsonObject? data)
    {
        try
        {
            callback(data);
        }
        catch (Exception e)
        {
            Log.Error("Error in what answers the server", e);
        }
    }
}
