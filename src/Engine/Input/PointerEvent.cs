namespace Duskroll.Engine.Input;

/// <summary>What the mouse or a finger does on the interface. One object lives as long as its pointer: copy what you keep.
/// Positions are window pixels from the lower left.</summary>
public sealed class PointerEvent
{
    public PointerEvent(int id) => Id = id;

    /// <summary>The finger's number, or -1 for the mouse.</summary>
    public int Id { get; }

    public bool IsTouch => Id >= 0;

    public Vector2 Position { get; internal set; }

    /// <summary>How far it moved since the event before.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Where it was pressed.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The unscaled time of the press.</summary>
    public double PressTime { get; internal set; }

    /// <summary>2 for a double click.</summary>
    public int Clicks { get; internal set; }

    public bool IsPressed { get; internal set; }

    /// <summary>It moved far enough since the press that something is dragged.</summary>
    public bool IsDragging { get; internal set; }

    /// <summary>Notches of the wheel, up and right positive.</summary>
    public Vector2 Wheel { get; internal set; }

    public KeyModifiers Modifiers { get; internal set; }

    /// <summary>The topmost element under it; none over the bare scene.</summary>
    public SceneObject? Over { get; internal set; }
}
