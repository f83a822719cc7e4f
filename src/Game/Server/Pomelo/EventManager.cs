using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Callbacks of pending requests, by id, and listeners for pushes, by route. Thread-safe.</summary>
internal sealed class EventManager : IDisposable
{
    private readonly System.Threading.Lock _lock = new();
    private readonly Dictionary<uint, Action<JsonObject?>> _callBackMap = [];
    private readonly Dictionary<string, List<Action<JsonObject?>>> _eventMap = [];
    private int _answering;
    private bool _disposed;

    /// <summary>True while a request is pending or its callback runs.</summary>
    public bool IsAnyWaiting
    {
        get
        {
            lock (_lock)
                return _callBackMap.Count + _answering > 0;
        }
    }

    /// <summary>Returns false when the id is already pending. After <see cref="Dispose"/> the callback is called at once, with
    /// null.</summary>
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

    /// <summary>Calls the callbacks of all pending requests with null.</summary>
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
            Log.Error("The handler of a message from the account server failed", e);
        }
    }
}
