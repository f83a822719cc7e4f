namespace Duskroll.Engine.Input;

/// <summary>An event from an input device. Positions are window pixels from the lower left.</summary>
public readonly record struct InputEvent(InputEventKind Kind)
{
    /// <summary>Id of the finger; -1 for the mouse.</summary>
    public int Touch { get; init; } = -1;

    public Vector2 Position { get; init; }

    /// <summary>Relative movement of the captured mouse.</summary>
    public Vector2 Way { get; init; }

    /// <summary>Pressure of the finger; 1 is an ordinary touch.</summary>
    public float Pressure { get; init; }

    public MouseButton Button { get; init; }

    /// <summary>Wheel notches, up and right positive; touchpads send fractions.</summary>
    public Vector2 Wheel { get; init; }

    public Key Key { get; init; }

    public KeyModifiers Modifiers { get; init; }

    /// <summary>True for the repeats of a held key.</summary>
    public bool Repeated { get; init; }

    /// <summary>Typed text, or text that an input method is composing.</summary>
    public string Text { get; init; } = "";

    /// <summary>Caret position in the composed text.</summary>
    public int Caret { get; init; }

    public static InputEvent MouseMove(Vector2 position) => new(InputEventKind.Move) { Position = position };

    /// <summary>Relative movement of the captured mouse.</summary>
    public static InputEvent MousePush(Vector2 way) => new(InputEventKind.Push) { Way = way };

    public static InputEvent MouseDown(Vector2 position, MouseButton button = MouseButton.Left) =>
        new(InputEventKind.Down) { Position = position, Button = button };

    public static InputEvent MouseUp(Vector2 position, MouseButton button = MouseButton.Left) =>
        new(InputEventKind.Up) { Position = position, Button = button };

    /// <summary>Releases all mouse buttons without a click.</summary>
    public static InputEvent MouseCancelled(Vector2 position) => new(InputEventKind.Cancelled) { Position = position };

    public static InputEvent MouseWheel(Vector2 position, Vector2 notches) =>
        new(InputEventKind.Wheel) { Position = position, Wheel = notches };

    public static InputEvent TouchDown(int touch, Vector2 position, float pressure = 0) =>
        new(InputEventKind.Down) { Touch = touch, Position = position, Pressure = pressure };

    public static InputEvent TouchMove(int touch, Vector2 position, float pressure = 0) =>
        new(InputEventKind.Move) { Touch = touch, Position = position, Pressure = pressure };

    public static InputEvent TouchUp(int touch, Vector2 position) => new(InputEventKind.Up) { Touch = touch, Position = position };

    /// <summary>The system cancelled the touch.</summary>
    public static InputEvent TouchCancelled(int touch) => new(InputEventKind.Cancelled) { Touch = touch };

    public static InputEvent KeyDown(Key key, KeyModifiers modifiers = KeyModifiers.None, bool repeated = false) =>
        new(InputEventKind.KeyDown) { Key = key, Modifiers = modifiers, Repeated = repeated };

    public static InputEvent KeyUp(Key key, KeyModifiers modifiers = KeyModifiers.None) =>
        new(InputEventKind.KeyUp) { Key = key, Modifiers = modifiers };

    public static InputEvent Typed(string text) => new(InputEventKind.Text) { Text = text };

    /// <summary>Text that an input method is composing; empty when it is finished or cancelled.</summary>
    public static InputEvent Composing(string text, int caret) => new(InputEventKind.Composition) { Text = text, Caret = caret };
}
