namespace Duskroll.Battle.Sim;

/// A value that the wire may only set forwards in time.
public sealed class SyncedData<T>(T value)
{
    private int _lastUpdateTick = -1;

    public T Value { get; private set; } = value;

    /// Sets the value whatever the ticks say.
    public void Force(T value) => Value = value;

    /// Sets the value unless it is of a tick that is not newer than the last one.
    public bool Set(T value, int tick)
    {
        if (tick <= _lastUpdateTick)
            return false;
        _lastUpdateTick = tick;
        Value = value;
        return true;
    }
}
