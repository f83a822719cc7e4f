namespace Duskroll.Battle.Net;

/// <summary>Hands out short ids in turn and wraps around after the highest. Thread-safe.</summary>
public sealed class AtomicId(short baseValue, short maxValue)
{
    private static readonly System.Threading.Lock _idGenerator = new();

    private int _used;

    public short Next()
    {
        lock (_idGenerator)
        {
            var value = baseValue + _used;
            _used = value < maxValue ? _used + 1 : 0;
            return (short)value;
        }
    }

    /// <summary>Not thread-safe.</summary>
    [Unused]
    public void Reset() => _used = 0;
}
