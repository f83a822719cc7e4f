/*
 * Gives the engine the system's clipboard and switches SDL's text input on and off, which also
 * decides how KeyMap.Get reads shortcuts.
 */
using Duskroll.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

// The clipboard, and typed text with the system's input methods.
public sealed unsafe partial class NativeWindow : IClipboard, ITextEntry
{
    string IClipboard.Text
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    void ITextEntry.Begin(PixelRect caret)
    {
        var density = MathF.Max(0.1f, SDL_GetWindowPixelDensity(_window));
        // SDL counts from the top in system units: with height 1080, Top 80 and density 2, y is
        // 500.
        var area = new SDL_Rect
        {
            x = (int)(caret.X / density),
            y = (int)((Size.Height - caret.Top) / density),
            w = (int)(caret.Width / density),
            h = (int)(caret.Height / density),
        };
        SDL_SetTextInputArea(_window, &area, 0);
        // Begin may be called again to move the area.
        if (!SDL_TextInputActive(_window))
            SDL_StartTextInput(_window);
    }

    void ITextEntry.End() => SDL_StopTextInput(_window);
}
