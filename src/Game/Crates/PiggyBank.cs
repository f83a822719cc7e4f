namespace Duskroll.Crates;

/// <summary>A piggy bank, filled by playing. It can be bought from a minimum content on; a full one is lost after some days.</summary>
public sealed class PiggyBank(int load, int maxCapacity, int expirationHours, DateTime? expiringDate)
{
    private bool _expired;

    public int Load { get; private set; } = load;

    public bool FullLoad => Load >= maxCapacity;

    public DateTime? ExpiringDate { get; private set; } = expiringDate;

    [Unused]
    public bool Expiring => ExpiringDate != null;

    /// <summary>Adds as much as fits; returns the new content.</summary>
    public int Deposit(int amount, DateTime now)
    {
        if (_expired)
            return 0;
        if (FullLoad)
            return Load;
        Load = Math.Min(Load + amount, maxCapacity);
        if (FullLoad)
            ExpiringDate = now.AddHours(expirationHours);
        return Load;
    }

    /// <summary>Returns true and empties the bank when its time is over.</summary>
    public bool Expire(DateTime now)
    {
        _expired |= now > ExpiringDate;
        if (_expired)
            Load = 0;
        return _expired;
    }

    public TimeSpan? TimeLeftToExpire() =>
        ExpiringDate is not { } end ? null : end - App.ServerTime is { Ticks: > 0 } left ? left : TimeSpan.Zero;
}
