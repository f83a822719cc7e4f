namespace Duskroll.Battle.Sim.Bots;

/// <summary>Simulated reaction time: the aim lags behind a moving target.</summary>
internal sealed class BotEyes
{
    private TankController? _seen;
    private Vector3 _place;
    private double _time;
    private double _blindUntil;

    /// <summary>True in smoke: the bot sees less far and aims with a larger lag.</summary>
    public bool IsBlind => Host.Current.Clock.Time < _blindUntil;

    public void Blind(float time) => _blindUntil = Host.Current.Clock.Time + time;

    /// <summary>Returns the lagging position of the target; the delay is in seconds.</summary>
    public Vector3 Track(TankController target, float delay)
    {
        var (now, place) = (Host.Current.Clock.Time, target.Object.Position);
        _place = target == _seen && now - _time < 0.5f
            ? Vector3.Lerp(_place, place, 1 - MathF.Exp(-(float)(now - _time) / (delay * (IsBlind ? 4 : 1))))
            : place;
        (_seen, _time) = (target, now);
        return _place;
    }
}
