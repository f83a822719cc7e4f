namespace Duskroll.Battle.Sim;

/// <summary>Tells who plays from who only leans on a key: somebody drives some way and turns, or turns the turret and fires.</summary>
internal sealed class SignsOfLife
{
    /// <summary>A player who drives this far and turns on the way is not idle.</summary>
    private const float ActiveDistance = 50;

    private float _distance;
    private bool _hasMoved;
    private bool _hasTurned;
    private bool _hasTurnedTurret;
    private bool _hasFired;

    public void NoteTurn() => _hasTurned = true;

    public void NoteShot() => _hasFired = true;

    /// <summary>Whether that makes a sign of life.</summary>
    public bool NoteWay(float way)
    {
        _distance += way;
        if (_distance > ActiveDistance)
            (_hasMoved, _distance) = (true, 0);
        if (!_hasMoved || !_hasTurned)
            return false;
        _hasMoved = _hasTurned = false;
        return true;
    }

    public bool NoteTurret(bool hasTurned)
    {
        _hasTurnedTurret |= hasTurned;
        if (!_hasTurnedTurret || !_hasFired)
            return false;
        _hasTurnedTurret = _hasFired = false;
        return true;
    }
}
