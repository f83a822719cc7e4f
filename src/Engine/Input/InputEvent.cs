namespace Duskroll.Engine.Input;

/// <summary>Something that a device reports. Positions are window pixels from the lower left.</summary>
public readonly record struct InputEvent(InputEventKind Kind)
{
    /// <summary>The finger's number; the mouse's pointer has none.</summary>
    public int Touch { get; init; } = -1;

    public Vector2 Position { get; init; }

    /// <summary>How far the caught mouse was moved.</summary>
    public Vector2 Way { get; init; }

    /// <summary>How hard the finger presses.</summary>
    public float Pressure { get; init; }

    public MouseButton Button { get; init; }

    /// <summary>Notches of the wheel, up and right positive; parts of one from a touchpad.</summary>
    public Vector2 Wheel { get; init; }

    public Key Key { get; init; }

    public KeyModifiers Modifiers { get; init; }

    /// <summary>The key is held and repeats.</summary>
    public bool Repeated { get; init; }

    /// <summary>Typed text, or text that an input method still composes.</summary>
    public string Text { get; init; } = "";

    /// <summary>Where the caret stands in composed text.</summary>
    public int Caret { get; init; }

    public static InputEvent MouseMove(Vector2 position) => new(InputEventKind.Move) { Position = position };

    /// <summary>The mouse was moved while the game holds it in its place.</summary>
    public static InputEvent MousePush(Vector2 way) => new(InputEventKind.Push) { Way = way };

    public static InputEvent MouseDown(Vector2 position, MouseButton button = MouseButton.Left) =>
        new(InputEventKind.Down) { Position = position, Button = button };

    public static InputEvent MouseUp(Vector2 position, MouseButton button = MouseButton.Left) =>
        new(InputEventKind.Up) { Position = position, Button = button };

    public static InputEvent MouseWheel(Vector2 position, Vector2 notches) =>
        new(InputEventKind.Wheel) { Position = position, Wheel = notches };

    public static InputEvent TouchDown(int touch, Vector2 position, float pressure = 0) =>
        new(InputEventKind.Down) { Touch = touch, Position = position, Pressure = pressure };

    public static InputEvent TouchMove(int touch, Vector2 position, float pressure = 0) =>
        new(InputEventKind.Move) { Touch = touch, Position = position, Pressure = pressure };

    public static InputEvent TouchUp(int touch, Vector2 position) => new(InputEventKind.Up) { Touch = touch, Position = position };

    /// <summary>The system took the finger away from the game.</summary>
    public static InputEvent TouchCancelled(int touch) => new(InputEventKind.Cancelled) { Touch = touch };

    public static InputEvent KeyDown(Key key, KeyModifiers modifiers = KeyModifiers.None, bool repeated = false) =>
        new(InputEventKind.KeyDown) { Key = key, Modifiers = modifiers, Repeated = repeated };

    public static InputEvent KeyUp(Key key, KeyModifiers modifiers = KeyModifiers.None) =>
        new(InputEventKind.KeyUp) { Key = key, Modifiers = modifiers };

    public static InputEvent Typed(string text) => new(InputEventKind.Text) { Text = text };

    /// <summary>What an input method shows while it composes; empty when it is done or given up.</summary>
    public static InputEvent Composing(string text, int caret) => new(InputEventKind.Composition) { Text = text, Caret = caret };
}
