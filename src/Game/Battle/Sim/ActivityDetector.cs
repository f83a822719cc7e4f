namespace Duskroll.Battle.Sim;

/// <summary>Detects active players for the idle rule: driving and turning, or turning the turret and firing. A single held key isn't
/// enough.</summary>
internal sealed class ActivityDetector
{
    /// <summary>Distance in metres that counts as driving.</summary>
    private const float ActiveDistance = 50;

    private float _distance;
    private bool _hasMoved;
    private bool _hasTurned;
    private bool _hasTurnedTurret;
    private bool _hasFired;

    public void RecordTurn() => _hasTurned = true;

    public void RecordShot() => _hasFired = true;

    /// <summary>Returns true when the player counts as active.</summary>
    public bool RecordDistance(float way)
    {
        _distance += way;
        if (_distance > ActiveDistance)
            (_hasMoved, _distance) = (true, 0);
        if (!_hasMoved || !_hasTurned)
            return false;
        _hasMoved = _hasTurned = false;
        return true;
    }

    public bool RecordTurretTurn(bool hasTurned)
    {
        _hasTurnedTurret |= hasTurned;
        if (!_hasTurnedTurret || !_hasFired)
            return false;
        _hasTurnedTurret = _hasFired = false;
        return true;
    }
}
