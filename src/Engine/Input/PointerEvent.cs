namespace Duskroll.Engine.Input;

/// What the mouse or a finger does on the interface. One object lives as long as its pointer: copy what you keep.
/// Positions are window pixels from the lower left.
public sealed class PointerEvent
{
    public PointerEvent(int id) => Id = id;

    /// The finger's number, or -1 for the mouse.
    public int Id { get; }

    public bool IsTouch => Id >= 0;

    public Vector2 Position { get; internal set; }

    /// How far it moved since the event before.
    public Vector2 Delta { get; internal set; }

    /// Where it was pressed.
    public Vector2 PressPosition { get; internal set; }

    /// The unscaled time of the press.
    public double PressTime { get; internal set; }

    /// 2 for a double click.
    public int Clicks { get; internal set; }

    public bool IsPressed { get; internal set; }

    /// It moved far enough since the press that something is dragged.
    public bool IsDragging { get; internal set; }

    /// Notches of the wheel, up and right positive.
    public Vector2 Wheel { get; internal set; }

    public KeyModifiers Modifiers { get; internal set; }

    /// The topmost element under it; none over the bare scene.
    public SceneObject? Over { get; internal set; }
}
