using Duskroll.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>The clipboard, and typed text with the system's input methods. A host ends what it holds, so this is not the window
/// itself, which may show another host afterwards.</summary>
internal sealed unsafe class SystemText(NativeWindow window) : IClipboard, ITextEntry
{
    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            ClipboardManners.Offers = value != "";
            SDL_SetClipboardText(value);
        }
    }

    public void Begin(PixelRect caret)
    {
        var density = window.Density;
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
