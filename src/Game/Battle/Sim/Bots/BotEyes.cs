namespace Duskroll.Battle.Sim.Bots;

/// <summary>Where a bot sees whom it aims at. A hand is never as fast as an eye: who drives across its sight is shot at where he was a
/// moment ago.</summary>
internal sealed class BotEyes
{
    private TankController? _seen;
    private Vector3 _place;
    private double _time;
    private double _blindUntil;

    /// <summary>It sees little, and aims where somebody was.</summary>
    public bool IsBlind => Host.Current.Clock.Time < _blindUntil;

    public void Blind(float time) => _blindUntil = Host.Current.Clock.Time + time;

    /// <summary>The delay is in seconds.</summary>
    public Vector3 Follow(TankController target, float delay)
    {
        var (now, place) = (Host.Current.Clock.Time, target.Object.Position);
        _place = target == _seen && now - _time < 0.5f
            ? Vector3.Lerp(_place, place, 1 - MathF.Exp(-(float)(now - _time) / (delay * (IsBlind ? 4 : 1))))
            : place;
        (_seen, _time) = (target, now);
        return _place;
    }
}
