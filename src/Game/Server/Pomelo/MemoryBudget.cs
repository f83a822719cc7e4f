namespace Duskroll.Server.Pomelo;

/// <summary>Limits the memory of a connection: for requests until they are answered, and for answers until they are sent. Connections of
/// a server draw on one budget that they share, each beyond a part of its own, so that greedy ones leave room for the others.
/// Thread-safe.</summary>
public sealed class MemoryBudget(long limit, long own = 0, MemoryBudget? shared = null)
{
    private readonly System.Threading.Lock _lock = new();
    private long _reserved;

    /// <summary>Reserves nothing and returns false when the budget is spent.</summary>
    public bool TryReserve(long bytes)
    {
        lock (_lock)
        {
            var reserved = _reserved + bytes;
            if (reserved > limit || shared?.TryReserve(SharedPart(reserved) - SharedPart(_reserved)) == false)
                return false;
            _reserved = reserved;
            return true;
        }
    }

    public void Release(long bytes)
    {
        lock (_lock)
        {
            shared?.Release(SharedPart(_reserved) - SharedPart(_reserved - bytes));
            _reserved -= bytes;
        }
    }

    private long SharedPart(long reserved) => Math.Max(0, reserved - own);
}
