namespace Duskroll.Battle.Net;

/// <summary>How long a player is in a match that he may leave and come back to, and what that costs. Times are seconds of the match's
/// clock.</summary>
internal sealed class Stay
{
    private double? _begin;
    private double? _since;
    private double _seconds;
    private double _lastDeath = double.NegativeInfinity;

    /// <summary>His tank has stood in the match, whatever became of it.</summary>
    public bool HasBegun => _begin != null;

    /// <summary>He has a tank, or has lost the only one that he gets. Who leaves otherwise gives up, until he is back.</summary>
    public bool GoesOn => _since != null;

    /// <summary>He has seen how the battle stands before he had a tank.</summary>
    public bool HasWatched { get; set; }

    /// <summary>The others had something for his leaving.</summary>
    public bool IsPaidFor { get; set; }

    /// <summary>He has got a tank, or is back in the one that waited for him.</summary>
    public void Begin(double now)
    {
        _begin ??= now;
        _since ??= now;
    }

    /// <summary>He has left, which is a death unless he was dead for some seconds already.</summary>
    public void End(double now, float secondsDead)
    {
        _seconds += now - (_since ?? now);
        (_since, _lastDeath) = (null, now - secondsDead);
    }

    /// <summary>How long ago he lost the tank with which he left.</summary>
    public float GetWait(double now) => (float)(now - _lastDeath);

    /// <summary>He was there at the end, and for at least half of the time since he first came.</summary>
    public bool IsEarned(double end) => (_begin, _since) is ({ } begin, { } since) && 2 * (_seconds + end - since) >= end - begin;
}
