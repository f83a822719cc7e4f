namespace Duskroll.Battle.Net;

/// <summary>Hands out short ids in turn, and begins anew after the highest. Any thread may ask.</summary>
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

    /// <summary>For a moment when nobody asks for ids.</summary>
    [Unused]
    public void Reset() => _used = 0;
}
