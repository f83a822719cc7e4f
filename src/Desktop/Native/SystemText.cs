/*
 * Hands the clipboard and the text-input area of one window to SDL, and tells X11ClipboardFix when
 * the game has copied something.
 */
using Duskroll.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>The system's clipboard and text input. Separate from the window, which may outlive the host.</summary>
internal sealed unsafe class SystemText(NativeWindow window) : IClipboard, ITextEntry
{
    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            // X11ClipboardFix.Filter reads this: while it is true, answers about another program's
            // formats don't reach SDL.
            X11ClipboardFix.OwnsClipboard = value != "";
            SDL_SetClipboardText(value);
        }
    }

    public void Begin(PixelRect caret)
    {
        var density = window.Density;
        // SDL counts from the top, before scaling: with density 2, height 1440 and caret.Top 400,
        // y is 520.
        var area = new SDL_Rect
        {
            x = (int)(caret.X / density),
            y = (int)((window.Size.Height - caret.Top) / density),
            w = (int)(caret.Width / density),
            h = (int)(caret.Height / density),
        };
        SDL_SetTextInputArea(window.Handle, &area, 0);
        if (!SDL_TextInputActive(window.Handle))
            SDL_StartTextInput(window.Handle);
    }

    public void End() => SDL_StopTextInput(window.Handle);
}
