namespace Duskroll.Players;

// Energy, which players see as fuel: battles cost it, time brings it back, and rewards may fill more than the tank holds.
public sealed partial class LocalProfile
{
    private int _energy;
    private DateTime _nextEnergyTime;
    private DateTime _lastRecharge;

    public event Action? EnergyChanged;

    /// <summary>Raised when the bonus of the first purchase made the tank larger.</summary>
    public event Action? EnergyBonusChanged;

    /// <summary>Writing it never lifts the energy above what the tank holds, unless it was there already.</summary>
    public int Energy
    {
        get => _energy;
        set => SetEnergy(Math.Clamp(value, 0, UserMaxEnergy));
    }

    /// <summary>The same energy, for rewards that may go beyond what the tank holds.</summary>
    public int ExtraEnergy
    {
        get => _energy;
        set => SetEnergy(Math.Max(0, value));
    }

    public int MaxEnergy => IsFirstIapBonusReceived ? Data.MaxEnergyPayingPlayer : Data.MaxEnergyNormalPlayer;

    /// <summary>What the tank holds after the first purchase.</summary>
    public int MaxEnergyCapacity => Data.MaxEnergyPayingPlayer;

    public int UserMaxEnergy => Math.Max(_energy, MaxEnergy);

    public bool IsEnergyFull => _energy >= MaxEnergy;

    /// <summary>Until then battles cost no energy.</summary>
    public DateTime FreeEnergyEndingDate { get; set => Change(ref field, value); }

    public bool HasFreeEnergy => App.ServerTime < FreeEnergyEndingDate;

    [Unused]
    public TimeSpan FreeEnergyTimeLeft => FreeEnergyEndingDate - App.ServerTime;

    /// <summary>When the next point comes; now, while the tank is full.</summary>
    public DateTime NextEnergyTime
    {
        get => IsEnergyFull ? App.ServerTime : _nextEnergyTime;
        set => Change(ref _nextEnergyTime, value);
    }

    public TimeSpan TimeToNextEnergy => IsEnergyFull ? TimeSpan.Zero : _nextEnergyTime - App.ServerTime;

    public DateTime FullRechargeEnergyTime => GetRechargeEnergyTime(MaxEnergy);

    [Unused]
    public TimeSpan TimeToFullRechargeEnergy => GetTimeToRechargeEnergy(MaxEnergy);

    public bool HasEnoughEnergy(int amount) => HasFreeEnergy || _energy >= amount;

    /// <summary>When the energy will have reached the amount.</summary>
    public DateTime GetRechargeEnergyTime(int amount) =>
        _energy >= amount ? App.ServerTime : _nextEnergyTime + ((amount - 1 - _energy) * Data.TimePerNextEnergy);

    [Unused]
    public TimeSpan GetTimeToRechargeEnergy(int amount) =>
        amount < _energy ? TimeSpan.Zero : GetRechargeEnergyTime(amount) - App.ServerTime;

    /// <summary>How much came by itself so far, without what a gift that was taken late has made up for.</summary>
    public int EnergyRecharged { get; private set; }

    /// <summary>Takes what the server gave when so much had come by itself: with it in the tank, some of what came since then
    /// wouldn't have.</summary>
    public void GainLate(int rechargedBefore, Action grant)
    {
        var before = _energy;
        grant();
        var tooMuch = Math.Min(EnergyRecharged - rechargedBefore, _energy - Math.Max(before, MaxEnergy));
        if (tooMuch <= 0)
            return;
        EnergyRecharged -= tooMuch;
        ExtraEnergy -= tooMuch;
    }

    /// <summary>Takes what the server gave at that time, a moment ago.</summary>
    public void GainLate(DateTime given, Action grant) => GainLate(EnergyRecharged - (_lastRecharge > given ? 1 : 0), grant);

    private void SetEnergy(int value)
    {
        if (value == _energy)
            return;
        if (IsEnergyFull)
            _nextEnergyTime = App.ServerTime + Data.TimePerNextEnergy;
        Change(ref _energy, value);
        EnergyChanged?.Invoke();
    }

    /// <summary>Every point that became due until now, and when the next one comes. No point is ever further away than one period,
    /// whatever happened to the clock.</summary>
    public static (int Energy, DateTime Next) Recharge(int energy, int most, DateTime next, DateTime now, TimeSpan period)
    {
        if (next > now + period)
            next = now + period;
        for (; energy < most && now >= next; energy++)
            next += period;
        return (energy, next);
    }

    /// <summary>Credits what became due, also while the game was closed.</summary>
    private void CheckEnergyRecharge()
    {
        (var energy, _nextEnergyTime) = Recharge(_energy, MaxEnergy, _nextEnergyTime, App.ServerTime, Data.TimePerNextEnergy);
        if (energy > _energy)
            _lastRecharge = _nextEnergyTime - Data.TimePerNextEnergy;
        EnergyRecharged += energy - _energy;
        Energy = energy;
    }
}
