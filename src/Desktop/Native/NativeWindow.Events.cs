using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

// Converts the system's events to input events.
public sealed unsafe partial class NativeWindow
{
    /// <summary>Nanoseconds within which SDL reports a press again.</summary>
    private const ulong Echo = 50_000_000;

    /// <summary>Nanoseconds in which no player clicks twice.</summary>
    private const ulong ClickTime = 100_000_000;

    private readonly Dictionary<SDL_Scancode, Key> _held = [];
    private readonly List<SDL_FingerID> _fingers = [];
    private ulong _readAt;
    private ulong _pressedAt;

    /// <summary>Earliest time of the last press: that of the reading before it.</summary>
    private ulong _pressedSince;
    private byte _pressed;
    private bool _hasMouse;
    private bool _wantsMouse;
    private volatile bool _isWanted;

    /// <summary>True once the player has closed the window.</summary>
    public bool IsClosed { get; private set; }

    public bool IsMinimised { get; private set; }

    /// <summary>Whether the click that brings the window to the front also presses what is below it.</summary>
    public bool TakesFirstClick
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, value ? "1"u8 : "0"u8);
        }
    }

    /// <summary>Called instead of the main loop while the player drags the window or its border.</summary>
    public Action? Dragged { get; set; }

    /// <summary>Closes the window. Thread-safe.</summary>
    public void Close() => IsClosed = true;

    /// <summary>Brings the window to the front with the next events, even when minimised. Thread-safe.</summary>
    public void Raise() => _isWanted = true;

    /// <summary>Handles all pending events, after waiting up to <paramref name="waitMilliseconds"/> for the first.</summary>
    public void ReadEvents(Host host, int waitMilliseconds = 0)
    {
        SDL_Event input;
        if (waitMilliseconds > 0 && SDL_WaitEventTimeout(&input, waitMilliseconds))
            Read(host, input);
        while (SDL_PollEvent(&input))
            Read(host, input);
        _readAt = SDL_GetTicksNS();
        if (!_isWanted)
            return;
        _isWanted = false;
        // A maximised window would become small.
        if (IsMinimised)
            SDL_RestoreWindow(_window);
        SDL_RaiseWindow(_window);
    }

    /// <summary>Runs frames while the player drags the window or its border: Windows and macOS return from reading events only when he lets
    /// go.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool WatchDrag(nint self, SDL_Event* input)
    {
        const int IsDragged = 1;
        if (input->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && input->window.data1 == IsDragged
            && GCHandle.FromIntPtr(self).Target is NativeWindow window && input->window.windowID == SDL_GetWindowID(window._window))
            window.Dragged?.Invoke();
        return true;
    }

    /// <summary>Blocks until there is an event or the time is over.</summary>
    public static void AwaitEvent(int milliseconds) => SDL_WaitEventTimeout(null, milliseconds);

    /// <summary>Captures or releases the mouse. Returns whether it is captured.</summary>
    public bool CatchMouse(Devices devices, bool caught)
    {
        // The player is dragging the window or its border, which would follow the pointer. Under X11, SDL would also wait for the mouse.
        if (caught && !_wantsMouse && SDL_GetMouseState(null, null) == 0 && SDL_GetGlobalMouseState(null, null) != 0)
            return _hasMouse;
        // A pointer that is outside, as after Alt+Tab, would stay there, and its clicks would go to other programs.
        if (caught && !_wantsMouse && SDL_GetMouseFocus() != _window)
            PlacePointer();
        _wantsMouse = caught;
        // The hidden pointer has moved along with the aim, and could appear on the price of a respawn. SDL shows it where it was put last,
        // but reports that only under X11. When another program has the focus, SDL has already shown it.
        if (!caught && _hasMouse && SDL_GetKeyboardFocus() == _window)
            devices.Post(InputEvent.MouseMove(PlacePointer()));
        if (caught != _hasMouse && SDL_SetWindowRelativeMouseMode(_window, caught))
            _hasMouse = caught;
        return _hasMouse;
    }

    /// <summary>Puts the pointer where battles have nothing to press but what closes a panel: above the buttons and beside the map on
    /// which cards are placed. Returns the position in pixels.</summary>
    private Vector2 PlacePointer()
    {
        var (x, y) = (Size.Width / Density * 2 / 3, Size.Height / Density / 4);
        SDL_WarpMouseInWindow(_window, x, y);
        return ToPixels(x, y);
    }

    private void Read(Host host, in SDL_Event input)
    {
        var devices = host.Get<Devices>();
        switch ((SDL_EventType)input.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED or SDL_EventType.SDL_EVENT_TERMINATING:
                IsClosed = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                IsMinimised = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED
                or SDL_EventType.SDL_EVENT_DID_ENTER_FOREGROUND:
                IsMinimised = false;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                FollowFullScreen(host.Get<Graphics>(), (SDL_EventType)input.type == SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED
                when _hasMouse && SDL_GetKeyboardFocus() == _window && SDL_GetMouseFocus() == _window:
                // If the hidden pointer is outside now, as after full screen, SDL lets the mouse go at the next click. A visible one
                // stays where it is: it may be dragging the border.
                PlacePointer();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                host.SetFocused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                host.SetFocused(false);
                // The release may go to another program.
                if (SDL_GetMouseState(null, null) != 0)
                    devices.Post(InputEvent.MouseCancelled(devices.MousePosition));
                for (var number = 0; number < _fingers.Count; number++)
                {
                    if (_fingers[number] != default)
                        devices.Post(InputEvent.TouchCancelled(number));
                }
                _fingers.Clear();
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                host.WarnOfLowMemory();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                ReadKey(devices, input.key);
                break;
            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                host.Get<KeyNames>().Set(KeyMap.ReadLetters());
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                devices.Post(InputEvent.Typed(input.text.GetText() ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                var composed = input.edit.GetText() ?? "";
                devices.Post(InputEvent.Composing(composed, input.edit.start < 0 ? composed.Length : input.edit.start));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                devices.Post(_hasMouse
                    ? InputEvent.MousePush(new Vector2(input.motion.xrel, -input.motion.yrel))
                    : InputEvent.MouseMove(ToPixels(input.motion.x, input.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !_hasMouse && SDL_GetMouseState(null, null) == 0:
                // Nothing stays highlighted at the edge.
                devices.Post(InputEvent.MouseMove(-Vector2.One));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when !IsEcho(input.button):
                devices.Post(InputEvent.MouseDown(ToPixels(input.button.x, input.button.y), GetButton(input.button.button)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                devices.Post(InputEvent.MouseUp(ToPixels(input.button.x, input.button.y), GetButton(input.button.button)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                devices.Post(
                    InputEvent.MouseWheel(ToPixels(input.wheel.mouse_x, input.wheel.mouse_y), new Vector2(input.wheel.x, input.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ReadFinger(devices, (SDL_EventType)input.type, input.tfinger);
                break;
        }
    }

    /// <summary>True for a press that SDL reports again. Under X11, SDL gets each click from the mouse and from its pointer. Window
    /// managers delay the latter, which looks like another click if the button is already up. Presses have the time of reading there, so
    /// two real ones may seem to come at once after a slow frame.</summary>
    private bool IsEcho(SDL_MouseButtonEvent press)
    {
        var (last, since, isSame) = (_pressedAt, _pressedSince, press.button == _pressed);
        (_pressedAt, _pressedSince, _pressed) = (press.timestamp, _readAt, press.button);
        return isSame && press.timestamp - last < Echo && press.timestamp - since < ClickTime;
    }

    /// <summary>Updates the setting, because window managers change it, too.</summary>
    private void FollowFullScreen(Graphics graphics, bool isFull)
    {
        graphics.FullScreen = isFull;
        if (_applied is { } applied)
            _applied = applied with { FullScreen = isFull };
    }

    private void ReadKey(Devices devices, SDL_KeyboardEvent input)
    {
        var modifiers = KeyMap.GetModifiers(input.mod);
        if (!input.down)
        {
            // Releases the key as which it was pressed, even if Control has changed since.
            if (_held.Remove(input.scancode, out var released))
                devices.Post(InputEvent.KeyUp(released, modifiers));
            return;
        }
        var key = input.repeat && _held.TryGetValue(input.scancode, out var held) ? held : KeyMap.Get(input, SDL_TextInputActive(_window));
        if (key == Key.None)
            return;
        _held[input.scancode] = key;
        devices.Post(InputEvent.KeyDown(key, modifiers, input.repeat));
    }

    /// <summary>Maps the system's finger ids to small numbers that are reused.</summary>
    private void ReadFinger(Devices devices, SDL_EventType type, SDL_TouchFingerEvent input)
    {
        var (width, height) = Size;
        var position = new Vector2(input.x * width, (1 - input.y) * height);
        var number = _fingers.IndexOf(input.fingerID);
        if (type == SDL_EventType.SDL_EVENT_FINGER_DOWN && number < 0)
        {
            number = _fingers.IndexOf(default);
            if (number < 0)
            {
                number = _fingers.Count;
                _fingers.Add(default);
            }
            _fingers[number] = input.fingerID;
            devices.Post(InputEvent.TouchDown(number, position, input.pressure));
            return;
        }
        if (number < 0)
            return;
        if (type == SDL_EventType.SDL_EVENT_FINGER_MOTION)
        {
            devices.Post(InputEvent.TouchMove(number, position, input.pressure));
            return;
        }
        _fingers[number] = default;
        devices.Post(type == SDL_EventType.SDL_EVENT_FINGER_UP ? InputEvent.TouchUp(number, position) : InputEvent.TouchCancelled(number));
    }

    /// <summary>Converts system coordinates (from the top) to pixels from the lower left.</summary>
    private Vector2 ToPixels(float x, float y) => new(x * Density, Size.Height - (y * Density));

    private static MouseButton GetButton(byte number) => number switch
    {
        2 => MouseButton.Middle,
        3 => MouseButton.Right,
        4 => MouseButton.Back,
        5 => MouseButton.Forward,
        _ => MouseButton.Left,
    };
}
