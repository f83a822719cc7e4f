namespace Duskroll.Battle.Net;

/// <summary>How long a player takes part in a match that he may leave and rejoin. Times are in seconds of the match's clock.</summary>
internal sealed class Participation
{
    private double? _begin;
    private double? _since;
    private double _seconds;
    private double _lastDeath = double.NegativeInfinity;

    /// <summary>True once the player's tank has spawned.</summary>
    public bool HasBegun => _begin != null;

    /// <summary>True while the player takes part: he has a tank, or has lost the only one in a mode without respawn.</summary>
    public bool IsActive => _since != null;

    /// <summary>True when the player has watched the match before his tank spawned.</summary>
    public bool HasWatched { get; set; }

    /// <summary>The other team has already scored for this player leaving.</summary>
    public bool IsLeavingScored { get; set; }

    /// <summary>The player's tank has spawned, or he has rejoined it.</summary>
    public void Begin(double now)
    {
        _begin ??= now;
        _since ??= now;
    }

    /// <summary>The player has left. That counts as a death now, or as his last one if the tank was destroyed already.</summary>
    public void End(double now, float secondsDead)
    {
        _seconds += now - (_since ?? now);
        (_since, _lastDeath) = (null, now - secondsDead);
    }

    /// <summary>Seconds since the death with which the player left.</summary>
    public float GetWait(double now) => (float)(now - _lastDeath);

    /// <summary>True when the player was present at the end and for at least half of the time since he joined.</summary>
    public bool IsEarned(double end) => (_begin, _since) is ({ } begin, { } since) && 2 * (_seconds + end - since) >= end - begin;
}
