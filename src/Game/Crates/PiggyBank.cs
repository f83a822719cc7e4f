namespace Duskroll.Crates;

/// <summary>One piggy bank: it fills, waits for some days once it is full, and is empty when nobody bought it by then.</summary>
public sealed class PiggyBank(int load, int maxCapacity, int expirationHours, DateTime? expiringDate)
{
    private bool _expired;

    public int Load { get; private set; } = load;

    public bool FullLoad => Load >= maxCapacity;

    public DateTime? ExpiringDate { get; private set; } = expiringDate;

    [Unused]
    public bool Expiring => ExpiringDate != null;

    /// <summary>Saves what still fits in, and answers what is in it then.</summary>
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

    /// <summary>Whether its time is over; then it is empty.</summary>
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
