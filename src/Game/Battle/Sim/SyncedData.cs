namespace Duskroll.Battle.Sim;

/// <summary>A value that the wire may only set forwards in time.</summary>
public sealed class SyncedData<T>(T value)
{
    private int _lastUpdateTick = -1;

    public T Value { get; private set; } = value;

    /// <summary>Sets the value whatever the ticks say.</summary>
    public void Force(T value) => Value = value;

    /// <summary>Sets the value unless it is of a tick that is not newer than the last one.</summary>
    public bool Set(T value, int tick)
    {
        if (tick <= _lastUpdateTick)
            return false;
        _lastUpdateTick = tick;
        Value = value;
        return true;
    }
}
