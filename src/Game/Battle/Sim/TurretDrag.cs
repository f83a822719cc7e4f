namespace Duskroll.Battle.Sim;

/// <summary>Relates the turret's angle to the hull, or to the world while the player drags.</summary>
internal sealed class TurretDrag
{
    private bool _isDragging;
    private float _hullWhenPressed;
    private float _offset;

    public void Touch(bool touched, float hull)
    {
        if (_isDragging && !touched)
            _offset = hull - _hullWhenPressed;
        else if (!_isDragging && touched)
            _hullWhenPressed = hull - _offset;
        _isDragging = touched;
    }

    /// <summary>Converts an angle of the controls to a world yaw.</summary>
    public float ToWorld(float angle, float hull) => angle + (_isDragging ? _hullWhenPressed : hull - _offset);

    public void Reset() => (_hullWhenPressed, _offset, _isDragging) = (0, 0, false);
}
