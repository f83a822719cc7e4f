namespace Duskroll.Players;

// Energy, which players see as fuel. Battles cost energy, it recharges over time, and some rewards may exceed the maximum.
public sealed partial class LocalProfile
{
    private int _energy;
    private DateTime _nextEnergyTime;
    private DateTime _lastRecharge;

    public event Action? EnergyChanged;

    /// <summary>Raised when the first purchase's bonus has increased the maximum.</summary>
    public event Action? EnergyBonusChanged;

    /// <summary>Setting it is limited to the maximum, or to the current value if that is higher.</summary>
    public int Energy
    {
        get => _energy;
        set => SetEnergy(Math.Clamp(value, 0, UserMaxEnergy));
    }

    /// <summary>The same energy without the limit, for rewards that may exceed the maximum.</summary>
    public int ExtraEnergy
    {
        get => _energy;
        set => SetEnergy(Math.Max(0, value));
    }

    public int MaxEnergy => IsFirstIapBonusReceived ? Data.MaxEnergyPayingPlayer : Data.MaxEnergyNormalPlayer;

    /// <summary>Maximum energy after the first purchase.</summary>
    public int MaxEnergyCapacity => Data.MaxEnergyPayingPlayer;

    public int UserMaxEnergy => Math.Max(_energy, MaxEnergy);

    public bool IsEnergyFull => _energy >= MaxEnergy;

    /// <summary>Battles cost no energy until this time.</summary>
    public DateTime FreeEnergyEndingDate { get; set => Change(ref field, value); }

    public bool HasFreeEnergy => App.ServerTime < FreeEnergyEndingDate;

    [Unused]
    public TimeSpan FreeEnergyTimeLeft => FreeEnergyEndingDate - App.ServerTime;

    /// <summary>When the next point is recharged; the current time when the energy is full.</summary>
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

    /// <summary>Returns when the energy will reach an amount.</summary>
    public DateTime GetRechargeEnergyTime(int amount) =>
        _energy >= amount ? App.ServerTime : _nextEnergyTime + ((amount - 1 - _energy) * Data.TimePerNextEnergy);

    [Unused]
    public TimeSpan GetTimeToRechargeEnergy(int amount) =>
        amount < _energy ? TimeSpan.Zero : GetRechargeEnergyTime(amount) - App.ServerTime;

    /// <summary>Points recharged by time so far, without those that <see cref="GainLate(int,Action)"/> has taken back.</summary>
    public int EnergyRecharged { get; private set; }

    /// <summary>Applies energy that the server granted earlier, when <paramref name="rechargedBefore"/> points had been recharged. Points
    /// recharged since then are taken back as far as the energy would have been full.</summary>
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

    /// <summary>Applies energy that the server granted at a given time, a moment ago.</summary>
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

    /// <summary>Returns the energy after all points that are due, and when the next one is due. That is at most one period away, even after
    /// a change of the clock.</summary>
    public static (int Energy, DateTime Next) Recharge(int energy, int most, DateTime next, DateTime now, TimeSpan period)
    {
        if (next > now + period)
            next = now + period;
        for (; energy < most && now >= next; energy++)
            next += period;
        return (energy, next);
    }

    /// <summary>Adds the points that are due, including the time when the game was closed.</summary>
    private void CheckEnergyRecharge()
    {
        (var energy, _nextEnergyTime) = Recharge(_energy, MaxEnergy, _nextEnergyTime, App.ServerTime, Data.TimePerNextEnergy);
        if (energy > _energy)
            _lastRecharge = _nextEnergyTime - Data.TimePerNextEnergy;
        EnergyRecharged += energy - _energy;
        Energy = energy;
    }
}
