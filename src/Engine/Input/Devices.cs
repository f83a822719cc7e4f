using System.Runtime.InteropServices;

namespace Duskroll.Engine.Input;

/// <summary>The input state of a run. The window, or a test, posts events; everyone else reads the state of the current frame. A key that
/// went down and up between two frames counts as pressed and released in that frame. While a text field is edited, the game only sees
/// Escape and F11, which switches the full screen.</summary>
public sealed class Devices
{
    /// <summary>Seconds without a press that end a burst of shots.</summary>
    private const double PressPause = 0.5;

    private static readonly int _keyCount = Enum.GetValues<Key>().Length;

    private readonly Host _host;
    private readonly Queue<InputEvent> _queue = new();
    private readonly Switches _keys = new(_keyCount);
    private readonly Switches _buttons = new(Enum.GetValues<MouseButton>().Length);
    private readonly List<Touch> _touches = [];
    private bool _isEditing;
    private double _lastInput;
    private double _lastPress = double.NegativeInfinity;
    private double _firesSince = double.PositiveInfinity;

    public Devices(Host host)
    {
        _host = host;
        host.Hook(FramePhase.Input, Advance);
    }

    public static Devices Current => Host.Current.Get<Devices>();

    /// <summary>Mouse position in window pixels from the lower left.</summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>Wheel notches in this frame; up and right are positive.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Whether the game wants mouse capture: a hidden cursor that only reports relative movement.</summary>
    public bool CatchesMouse { get; set; }

    /// <summary>Whether the mouse is captured. A captured mouse doesn't reach the interface.</summary>
    public bool IsMouseCaught { get; set; }

    /// <summary>Relative movement of the captured mouse in this frame; up and right are positive.</summary>
    public Vector2 MouseWay { get; private set; }

    /// <summary>True when a key, mouse button or finger was pressed in this frame.</summary>
    public bool IsAnythingPressed { get; private set; }

    /// <summary>Seconds since the last input of any kind.</summary>
    public double RestTime => Now - _lastInput;

    /// <summary>Unscaled time at which the current burst of shots began: with a press (left button, touch, or a key that presses a control)
    /// on nothing clickable. All presses belong to it until a pause of half a second. Infinite when the player isn't firing.</summary>
    internal double FiresSince =>
        _host.Clock.InputTime - _lastPress >= PressPause && !IsHeld(MouseButton.Left) && !IsHeld(Key.Space)
            ? double.PositiveInfinity
            : _firesSince;

    /// <summary>All touches, including those that ended in this frame.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>Raised for each event, after the state has been updated.</summary>
    internal event Action<InputEvent>? Received;

    /// <summary>True while a text field has the keyboard.</summary>
    internal bool IsEditing
    {
        get => _isEditing;
        set
        {
            if (value && !_isEditing)
                _keys.ReleaseAll();
            _isEditing = value;
        }
    }

    /// <summary>True while an input method composes text, which Escape cancels. The game doesn't see that key.</summary>
    internal bool IsComposing { get; set; }

    /// <summary>Queues an event for the next frame. Call it on the host's thread only.</summary>
    public void Post(InputEvent input) => _queue.Enqueue(input);

    /// <summary>Begins a burst of shots. Called for a press on nothing clickable.</summary>
    internal void Fire() => _firesSince = Math.Min(_firesSince, Now);

    public bool IsHeld(Key key) => _keys.IsHeld((int)key);

    /// <summary>True in the frame in which the key went down.</summary>
    public bool IsPressed(Key key) => _keys.IsPressed((int)key);

    public bool IsReleased(Key key) => _keys.IsReleased((int)key);

    public bool IsHeld(MouseButton button) => _buttons.IsHeld((int)button);

    public bool IsPressed(MouseButton button) => _buttons.IsPressed((int)button);

    [ForTests]
    public bool IsReleased(MouseButton button) => _buttons.IsReleased((int)button);

    private double Now => _host.Clock.UnscaledTime;

    private void Advance()
    {
        _keys.NextFrame();
        _buttons.NextFrame();
        Wheel = MouseWay = default;
        IsAnythingPressed = false;
        if (_queue.Count > 0)
            _lastInput = Now;
        _touches.RemoveAll(static t => t.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        foreach (ref var touch in CollectionsMarshal.AsSpan(_touches))
            touch = touch with { Phase = TouchPhase.Stationary, Delta = default };
        for (var left = _queue.Count; left > 0; left--)
        {
            var input = _queue.Dequeue();
            FollowPresses(input);
            Apply(input);
            Received.Raise(input);
        }
    }

    private void FollowPresses(InputEvent input)
    {
        if (input is { Kind: InputEventKind.Down or InputEventKind.Up, Button: MouseButton.Left }
            or { Kind: InputEventKind.KeyDown or InputEventKind.KeyUp, Key: Key.Space or Key.Enter or Key.KeypadEnter, Repeated: false })
        {
            if (input.Kind is InputEventKind.Down or InputEventKind.KeyDown)
                _firesSince = FiresSince;
            _lastPress = Now;
        }
    }

    private void Apply(InputEvent input)
    {
        IsAnythingPressed |= input is { Kind: InputEventKind.Down or InputEventKind.KeyDown, Repeated: false };
        switch (input.Kind)
        {
            case InputEventKind.KeyDown when !input.Repeated && IsForGame(input.Key):
                _keys.Press((int)input.Key);
                break;
            case InputEventKind.KeyUp:
                _keys.Release((int)input.Key);
                break;
            case InputEventKind.Wheel:
                Wheel += input.Wheel;
                MousePosition = input.Position;
                break;
            case InputEventKind.Push:
                MouseWay += input.Way;
                break;
            case InputEventKind.Move or InputEventKind.Down or InputEventKind.Up or InputEventKind.Cancelled when input.Touch >= 0:
                ApplyTouch(input);
                break;
            case InputEventKind.Cancelled:
                _buttons.ReleaseAll();
                break;
            case InputEventKind.Move or InputEventKind.Down or InputEventKind.Up:
                MousePosition = input.Position;
                if (input.Kind == InputEventKind.Down)
                    _buttons.Press((int)input.Button);
                else if (input.Kind == InputEventKind.Up)
                    _buttons.Release((int)input.Button);
                break;
        }
    }

    private bool IsForGame(Key key) => !_isEditing || key == Key.F11 || (key is Key.Escape or Key.Back && !IsComposing);

    private void ApplyTouch(InputEvent input)
    {
        var index = _touches.FindIndex(t => t.Id == input.Touch && t.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled));
        if (input.Kind == InputEventKind.Down)
        {
            if (index < 0)
                _touches.Add(new(input.Touch, TouchPhase.Began, input.Position, default, _host.Clock.UnscaledTime, input.Pressure));
            return;
        }
        if (index < 0)
            return;
        var touch = _touches[index];
        var position = input.Kind == InputEventKind.Cancelled ? touch.Position : input.Position;
        _touches[index] = touch with
        {
            Phase = input.Kind switch
            {
                InputEventKind.Up => TouchPhase.Ended,
                InputEventKind.Cancelled => TouchPhase.Cancelled,
                _ => touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
            },
            Position = position,
            Delta = touch.Delta + position - touch.Position,
            Pressure = input.Kind == InputEventKind.Move ? input.Pressure : touch.Pressure,
        };
    }

    /// <summary>State of a set of keys or buttons, with the changes of this frame.</summary>
    private sealed class Switches(int count)
    {
        private readonly bool[] _held = new bool[count];
        private readonly bool[] _pressed = new bool[count];
        private readonly bool[] _released = new bool[count];

        public bool IsHeld(int index) => _held[index];

        public bool IsPressed(int index) => _pressed[index];

        public bool IsReleased(int index) => _released[index];

        public void Press(int index)
        {
            _pressed[index] |= !_held[index];
            _held[index] = true;
        }

        public void Release(int index)
        {
            _released[index] |= _held[index];
            _held[index] = false;
        }

        public void ReleaseAll()
        {
            for (var i = 0; i < count; i++)
                Release(i);
        }

        public void NextFrame()
        {
            Array.Clear(_pressed);
            Array.Clear(_released);
        }
    }
}
