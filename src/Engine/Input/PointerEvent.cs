namespace Duskroll.Engine.Input;

/// <summary>State of the mouse or a finger on the interface. The same object is reused for all events of a pointer. Positions are window
/// pixels from the lower left.</summary>
public sealed class PointerEvent
{
    public PointerEvent(int id) => Id = id;

    /// <summary>Id of the finger; -1 for the mouse.</summary>
    public int Id { get; }

    public bool IsTouch => Id >= 0;

    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the previous event.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Position of the press.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Unscaled game time of the press, in seconds.</summary>
    public double PressTime { get; internal set; }

    /// <summary><see cref="Clock.InputTime"/> at the press.</summary>
    internal double InputTime { get; set; }

    /// <summary>Number of clicks in a row; 2 for a double click.</summary>
    public int Clicks { get; internal set; }

    public bool IsPressed { get; internal set; }

    /// <summary>True once the pointer has moved far enough since the press to count as dragging.</summary>
    public bool IsDragging { get; internal set; }

    /// <summary>Wheel notches, up and right positive.</summary>
    public Vector2 Wheel { get; internal set; }

    public KeyModifiers Modifiers { get; internal set; }

    /// <summary>The topmost element under the pointer, or null.</summary>
    public SceneObject? Over { get; internal set; }
}
