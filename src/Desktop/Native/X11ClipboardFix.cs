using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Works around two faults of SDL under X11 by which other programs can crash the game when they copy or paste.</summary>
internal static unsafe partial class X11ClipboardFix
{
    private const string Library = "libX11.so.6";
    private const int SelectionClear = 29;
    private const int SelectionNotify = 31;
    private const int DisplayField = 3;
    private const int WindowField = 4;
    private const int SelectionField = 5;
    private const int TargetField = 6;

    private static nint _targets;

    /// <summary>Whether other programs can paste what the game copied.</summary>
    public static bool OwnsClipboard { get; set; }

    public static void Install(SDL_Window* window)
    {
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0 || _targets != 0)
            return;
        _targets = GetAtom(display, "TARGETS", false);
        SDL_SetX11EventHook(&Filter, 0);
        SetErrorHandler(&IgnoreError);
    }

    /// <summary>Filters clipboard events from SDL. When another program copies something, SDL asks for its formats; if the game copies
    /// before the answer arrives, SDL drops the game's own offer and crashes on the next paste. So while the game owns the clipboard, such
    /// answers are dropped, as are outdated notices that another program has taken it. An X event is an array of pointer-sized
    /// fields.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Filter(nint data, nint input)
    {
        var fields = (nint*)input;
        switch (*(int*)input)
        {
            case SelectionClear:
                OwnsClipboard = GetOwner(fields[DisplayField], fields[SelectionField]) == fields[WindowField];
                return !OwnsClipboard;
            case SelectionNotify:
                return !OwnsClipboard || fields[TargetField] != _targets;
            default:
                return true;
        }
    }

    /// <summary>Ignores X errors, which would end the process by default: a program that pastes may have closed its window before the
    /// answer.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int IgnoreError(nint display, nint error) => 0;

    [LibraryImport(Library, EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetAtom(nint display, string name, [MarshalAs(UnmanagedType.Bool)] bool onlyKnown);

    [LibraryImport(Library, EntryPoint = "XGetSelectionOwner")]
    private static partial nint GetOwner(nint display, nint selection);

    [LibraryImport(Library, EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
