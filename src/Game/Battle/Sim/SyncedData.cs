namespace Duskroll.Battle.Sim;

/// <summary>A replicated value that ignores outdated updates.</summary>
public sealed class SyncedData<T>(T value)
{
    private int _lastUpdateTick = -1;

    public T Value { get; private set; } = value;

    /// <summary>Sets the value regardless of ticks.</summary>
    public void Force(T value) => Value = value;

    /// <summary>Sets the value; returns false when the tick isn't newer than the last one.</summary>
    public bool Set(T value, int tick)
    {
        if (tick <= _lastUpdateTick)
            return false;
        _lastUpdateTick = tick;
        Value = value;
        return true;
    }
}
