namespace Duskroll.Players;

/// Energy, which players see as fuel: battles cost it, time brings it back, and rewards may fill more than the tank holds.
public sealed partial class LocalProfile
{
    private int _energy;
    private DateTime _nextEnergyTime;

    public event Action? EnergyChanged;

    /// Raised when the bonus of the first purchase made the tank larger.
    public event Action? EnergyBonusChanged;

    /// Writing it never lifts the energy above what the tank holds, unless it was there already.
    public int Energy
    {
        get => _energy;
        set => SetEnergy(Math.Clamp(value, 0, UserMaxEnergy));
    }

    /// The same energy, for rewards that may go beyond what the tank holds.
    public int ExtraEnergy
    {
        get => _energy;
        set => SetEnergy(Math.Max(0, value));
    }

    public int MaxEnergy => IsFirstIapBonusReceived ? Data.MaxEnergyPayingPlayer : Data.MaxEnergyNormalPlayer;

    /// What the tank holds after the first purchase.
    public int MaxEnergyCapacity => Data.MaxEnergyPayingPlayer;

    public int UserMaxEnergy => Math.Max(_energy, MaxEnergy);

    public bool IsEnergyFull => _energy >= MaxEnergy;

    /// Until then battles cost no energy.
    public DateTime FreeEnergyEndingDate { get; set => Change(ref field, value); }

    public bool HasFreeEnergy => App.ServerTime < FreeEnergyEndingDate;

    public TimeSpan FreeEnergyTimeLeft => FreeEnergyEndingDate - App.ServerTime;

    /// When the next point comes; now, while the tank is full.
    public DateTime NextEnergyTime
    {
        get => IsEnergyFull ? App.ServerTime : _nextEnergyTime;
        set => Change(ref _nextEnergyTime, value);
    }

    public TimeSpan TimeToNextEnergy => IsEnergyFull ? TimeSpan.Zero : _nextEnergyTime - App.ServerTime;

    public DateTime FullRechargeEnergyTime => GetRechargeEnergyTime(MaxEnergy);

    public TimeSpan TimeToFullRechargeEnergy => GetTimeToRechargeEnergy(MaxEnergy);

    public bool HasEnoughEnergy(int amount) => HasFreeEnergy || _energy >= amount;

    /// When the energy will have reached the amount.
    public DateTime GetRechargeEnergyTime(int amount) =>
        _energy >= amount ? App.ServerTime : _nextEnergyTime + ((amount - 1 - _energy) * Data.TimePerNextEnergy);

    public TimeSpan GetTimeToRechargeEnergy(int amount) =>
        amount < _energy ? TimeSpan.Zero : GetRechargeEnergyTime(amount) - App.ServerTime;

    private void SetEnergy(int value)
    {
        if (value == _energy)
            return;
        if (IsEnergyFull)
            _nextEnergyTime = App.ServerTime + Data.TimePerNextEnergy;
        Change(ref _energy, value);
        EnergyChanged?.Invoke();
    }

    /// Every point that became due until now, and when the next one comes. No point is ever further away than one period,
    /// whatever happened to the clock.
    public static (int Energy, DateTime Next) Recharge(int energy, int most, DateTime next, DateTime now, TimeSpan period)
    {
        if (next > now + period)
            next = now + period;
        for (; energy < most && now >= next; energy++)
            next += period;
        return (energy, next);
    }

    /// Credits what became due, also while the game was closed.
    private void CheckEnergyRecharge()
    {
        (var energy, _nextEnergyTime) = Recharge(_energy, MaxEnergy, _nextEnergyTime, App.ServerTime, Data.TimePerNextEnergy);
        Energy = energy;
    }
}
