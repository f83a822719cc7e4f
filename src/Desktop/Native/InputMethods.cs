using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>Set-up of the system's input methods, with which Chinese is written.</summary>
internal static partial class InputMethods
{
    /// <summary>LC_CTYPE, the category for the encoding of texts.</summary>
    private const int Encoding = 0;

    /// <summary>Has text fields receive what is being composed; the candidates stay in the system's own window. Must run before SDL
    /// starts.</summary>
    public static void Prepare()
    {
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            // .NET leaves the process at ASCII, where Xlib loops forever over a composed "ê".
            if (SetLocale(Encoding, "C.UTF-8") == 0)
                _ = SetLocale(Encoding, "");
        }
        catch (TypeLoadException)
        {
            // Other C libraries than glibc aren't found by this name.
        }
    }

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string name);
}
