namespace Duskroll.Battle.Sim;

/// <summary>Follows the fingers, or the mouse, that turn the turret.</summary>
public interface ITouchDrag
{
    event Action<Vector2>? TapHappened;

    event Action? PressureHappened;

    /// <summary>Off, nothing turns the turret: neither a finger nor the mouse.</summary>
    bool Enabled { get; }

    bool IsDragging { get; }

    /// <summary>What the first finger moved in this frame, scaled by the screen's density.</summary>
    Vector2 InputDelta { get; }

    /// <summary>When the first finger began to move, in seconds of the clock's unscaled time.</summary>
    double StartedMovingTime { get; }
}
