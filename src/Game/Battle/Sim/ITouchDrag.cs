namespace Duskroll.Battle.Sim;

/// Follows the fingers, or the mouse, that turn the turret.
public interface ITouchDrag
{
    event Action<Vector2>? TapHappened;

    event Action? PressureHappened;

    /// Off, nothing turns the turret: neither a finger nor the mouse.
    bool Enabled { get; }

    bool IsDragging { get; }

    /// What the first finger moved in this frame, scaled by the screen's density.
    Vector2 InputDelta { get; }

    /// When the first finger began to move, in seconds of the clock's unscaled time.
    double StartedMovingTime { get; }
}
