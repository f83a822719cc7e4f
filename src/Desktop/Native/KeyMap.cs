/*
 * Turns SDL's key events into the engine's keys, by a table from the place of a key on the
 * keyboard to a Key. The table is filled once, by the list here and then by the static
 * constructor, and is only read afterwards. NativeWindow.ReadKey gets the modifiers and the key
 * here for each press; ReadLetters goes the other way, asking SDL what the system's layout writes
 * on each letter key, so that the game can show labels that fit the player's keyboard.
 */
using System.Text;
using Duskroll.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Maps SDL's keys to those of the game.</summary>
internal static class KeyMap
{
    /// <summary>
    /// Holds the keys that don't run in the same order in both enums; the static constructor adds
    /// the rest. Digit 0 stands here because SDL counts it after 9. Two places may give the same
    /// Key, as both backslash keys do, so the table can't be reversed.
    /// </summary>
    private static readonly Dictionary<SDL_Scancode, Key> _places = new()
    {
        [SDL_Scancode.SDL_SCANCODE_0] = Key.Digit0,
        [SDL_Scancode.SDL_SCANCODE_RETURN] = Key.Enter,
        [SDL_Scancode.SDL_SCANCODE_ESCAPE] = Key.Escape,
        [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = Key.Backspace,
        [SDL_Scancode.SDL_SCANCODE_TAB] = Key.Tab,
        [SDL_Scancode.SDL_SCANCODE_SPACE] = Key.Space,
        [SDL_Scancode.SDL_SCANCODE_MINUS] = Key.Minus,
        [SDL_Scancode.SDL_SCANCODE_EQUALS] = Key.Equal,
        [SDL_Scancode.SDL_SCANCODE_LEFTBRACKET] = Key.LeftBracket,
        [SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET] = Key.RightBracket,
        [SDL_Scancode.SDL_SCANCODE_BACKSLASH] = Key.Backslash,
        [SDL_Scancode.SDL_SCANCODE_NONUSHASH] = Key.Backslash,
        [SDL_Scancode.SDL_SCANCODE_SEMICOLON] = Key.Semicolon,
        [SDL_Scancode.SDL_SCANCODE_APOSTROPHE] = Key.Quote,
        [SDL_Scancode.SDL_SCANCODE_GRAVE] = Key.Backquote,
        [SDL_Scancode.SDL_SCANCODE_COMMA] = Key.Comma,
        [SDL_Scancode.SDL_SCANCODE_PERIOD] = Key.Period,
        [SDL_Scancode.SDL_SCANCODE_SLASH] = Key.Slash,
        [SDL_Scancode.SDL_SCANCODE_CAPSLOCK] = Key.CapsLock,
        [SDL_Scancode.SDL_SCANCODE_PRINTSCREEN] = Key.PrintScreen,
        [SDL_Scancode.SDL_SCANCODE_PAUSE] = Key.Pause,
        [SDL_Scancode.SDL_SCANCODE_INSERT] = Key.Insert,
        [SDL_Scancode.SDL_SCANCODE_DELETE] = Key.Delete,
        [SDL_Scancode.SDL_SCANCODE_HOME] = Key.Home,
        [SDL_Scancode.SDL_SCANCODE_END] = Key.End,
        [SDL_Scancode.SDL_SCANCODE_PAGEUP] = Key.PageUp,
        [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
        [SDL_Scancode.SDL_SCANCODE_LEFT] = Key.Left,
        [SDL_Scancode.SDL_SCANCODE_RIGHT] = Key.Right,
        [SDL_Scancode.SDL_SCANCODE_UP] = Key.Up,
        [SDL_Scancode.SDL_SCANCODE_DOWN] = Key.Down,
        [SDL_Scancode.SDL_SCANCODE_KP_0] = Key.Keypad0,
        [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.KeypadEnter,
        [SDL_Scancode.SDL_SCANCODE_KP_PLUS] = Key.KeypadPlus,
        [SDL_Scancode.SDL_SCANCODE_KP_MINUS] = Key.KeypadMinus,
        [SDL_Scancode.SDL_SCANCODE_KP_MULTIPLY] = Key.KeypadMultiply,
        [SDL_Scancode.SDL_SCANCODE_KP_DIVIDE] = Key.KeypadDivide,
        [SDL_Scancode.SDL_SCANCODE_KP_PERIOD] = Key.KeypadPeriod,
        [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.LeftShift,
        [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.RightShift,
        [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.LeftControl,
        [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.RightControl,
        [SDL_Scancode.SDL_SCANCODE_LALT] = Key.LeftAlt,
        [SDL_Scancode.SDL_SCANCODE_RALT] = Key.RightAlt,
        [SDL_Scancode.SDL_SCANCODE_LGUI] = Key.LeftCommand,
        [SDL_Scancode.SDL_SCANCODE_RGUI] = Key.RightCommand,
        [SDL_Scancode.SDL_SCANCODE_APPLICATION] = Key.Menu,
        [SDL_Scancode.SDL_SCANCODE_AC_BACK] = Key.Back,
    };

    static KeyMap()
    {
        // Each row relies on both enums counting up without gaps: from A, the 26th step pairs
        // SDL_SCANCODE_Z with Key.Z.
        AddRow(SDL_Scancode.SDL_SCANCODE_A, Key.A, 26);
        AddRow(SDL_Scancode.SDL_SCANCODE_1, Key.Digit1, 9);
        AddRow(SDL_Scancode.SDL_SCANCODE_F1, Key.F1, 12);
        AddRow(SDL_Scancode.SDL_SCANCODE_KP_1, Key.Keypad1, 9);
    }

    /// <summary>Maps letters by their position, so that W, A, S and D lie together in every layout; while the player writes, with Control
    /// or Command by the typed letter, for shortcuts. Alt+Enter is the other key for the full screen.</summary>
    public static Key Get(SDL_KeyboardEvent key, bool isWriting)
    {
        var (typed, held) = ((char)(uint)key.key, GetModifiers(key.mod));
        // On a French keyboard, the key at the place of Q types "a": with Control it gives Key.A +
        // 0 while writing, but Key.Q otherwise. Typed characters outside a to z go by their place.
        if (isWriting && (held & (KeyModifiers.Control | KeyModifiers.Command)) != 0 && char.IsAsciiLetterLower(typed))
            return Key.A + (typed - 'a');
        // Held must be Alt alone, so Alt+Shift+Enter remains Enter. Caps Lock and Num Lock don't
        // matter, as GetModifiers drops them.
        if (key.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && held == KeyModifiers.Alt)
            return Key.F11;
        // An unlisted key gives the default Key instead of an exception.
        return _places.GetValueOrDefault(key.scancode);
    }

    /// <summary>Reads the labels of the letter keys in the system's layout. Keyboards of non-Latin layouts also show the Latin letters, so
    /// those are used.</summary>
    public static Dictionary<Key, string> ReadLetters()
    {
        var letters = new Dictionary<Key, string>();
        for (var key = Key.A; key <= Key.Z; key++)
        {
            // The last argument asks for the key as events would report it, which brings the Latin
            // letters.
            var typed = SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_A + (key - Key.A), SDL_Keymod.SDL_KMOD_NONE, true);
            // Skips what can't be a label: 0 for no key is a control character, and SDL's codes
            // for keys without a character lie above the Unicode range. Such keys are missing from
            // the result.
            if (Rune.TryCreate((uint)typed, out var letter) && !Rune.IsControl(letter) && !Rune.IsWhiteSpace(letter))
                letters[key] = Rune.ToUpperInvariant(letter).ToString();
        }
        return letters;
    }

    /// <summary>
    /// Each SDL mask covers the left and the right key, so either is enough.
    /// </summary>
    public static KeyModifiers GetModifiers(SDL_Keymod held) =>
        ((held & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : 0)
        | ((held & SDL_Keymod.SDL_KMOD_CTRL) != 0 ? KeyModifiers.Control : 0)
        | ((held & SDL_Keymod.SDL_KMOD_ALT) != 0 ? KeyModifiers.Alt : 0)
        | ((held & SDL_Keymod.SDL_KMOD_GUI) != 0 ? KeyModifiers.Command : 0);

    /// <summary>
    /// Adds count neighbouring keys, replacing entries that exist.
    /// </summary>
    private static void AddRow(SDL_Scancode place, Key key, int count)
    {
        for (var i = 0; i < count; i++)
            _places[place + i] = key + i;
    }
}
