namespace Duskroll.Battle.Sim;

/// <summary>What a finger on the screen asks of the turret. Off the screen, the turret keeps its angle to the hull; while it is dragged,
/// its aim is fixed in the world.</summary>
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

    /// <summary>The angle in the world of one that the controls ask for.</summary>
    public float ToWorld(float angle, float hull) => angle + (_isDragging ? _hullWhenPressed : hull - _offset);

    public void Reset() => (_hullWhenPressed, _offset, _isDragging) = (0, 0, false);
}
