using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Keeps other programs that copy and paste from ending the game, as two things in SDL let them under X11.</summary>
internal static unsafe partial class ClipboardManners
{
    private const string Library = "libX11.so.6";
    private const int SelectionClear = 29;
    private const int SelectionNotify = 31;
    private const int DisplayField = 3;
    private const int WindowField = 4;
    private const int SelectionField = 5;
    private const int TargetField = 6;

    private static nint _forms;

    /// <summary>Whether others can paste what the game copied.</summary>
    public static bool Offers { get; set; }

    public static void Mind(SDL_Window* window)
    {
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0 || _forms != 0)
            return;
        _forms = GetAtom(display, "TARGETS", false);
        SDL_SetX11EventHook(&IsForGame, 0);
        SetErrorHandler(&Bear);
    }

    /// <summary>SDL asks each program that copies something in which forms it offers it. If the game copies before the answer is there,
    /// SDL forgets by that answer what the game itself offers, and crashes as soon as somebody asks. So an answer that comes while the game
    /// offers something is kept from it, and so is the word that something else was copied, if that is older than what the game copied.
    /// An event is a row of fields, each as wide as a pointer.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool IsForGame(nint data, nint input)
    {
        var fields = (nint*)input;
        switch (*(int*)input)
        {
            case SelectionClear:
                Offers = GetOwner(fields[DisplayField], fields[SelectionField]) == fields[WindowField];
                return !Offers;
            case SelectionNotify:
                return !Offers || fields[TargetField] != _forms;
            default:
                return true;
        }
    }

    /// <summary>Who asks for what the game copied may be gone before the answer. Without a handler such an error ends the game.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Bear(nint display, nint error) => 0;

    [LibraryImport(Library, EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetAtom(nint display, string name, [MarshalAs(UnmanagedType.Bool)] bool onlyKnown);

    [LibraryImport(Library, EntryPoint = "XGetSelectionOwner")]
    private static partial nint GetOwner(nint display, nint selection);

    [LibraryImport(Library, EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
