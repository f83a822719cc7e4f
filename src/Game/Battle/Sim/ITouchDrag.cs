namespace Duskroll.Battle.Sim;

/// <summary>Drags by touch or mouse that turn the turret.</summary>
public interface ITouchDrag
{
    event Action<Vector2>? TapHappened;

    event Action? PressureHappened;

    /// <summary>While false, neither touch nor mouse turns the turret.</summary>
    bool Enabled { get; }

    bool IsDragging { get; }

    /// <summary>Movement of the first finger in this frame, scaled by the screen's density.</summary>
    Vector2 InputDelta { get; }

    /// <summary>Unscaled time at which the first finger began to move, in seconds.</summary>
    double StartedMovingTime { get; }
}
