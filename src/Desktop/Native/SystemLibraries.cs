using System.Runtime.InteropServices;

namespace Duskroll.Desktop.Native;

/// <summary>Libraries that .NET loads on Linux when they are first needed. Without them it would abort with a stack trace.</summary>
internal static class SystemLibraries
{
    private const int NewestIcu = 99;
    private const int OldestIcu = 50;

    /// <summary>Returns the first missing library, or null. Must run before anything that uses a culture, even the console.</summary>
    public static DesktopException? FindMissing()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        if (!Exists("libssl.so.3") && !Exists("libssl.so.1.1"))
            return DesktopException.Lacks("libssl");
        if (Exists("libicuuc.so"))
            return null;
        for (var version = NewestIcu; version >= OldestIcu; version--)
        {
            if (Exists("libicuuc.so." + (char)('0' + (version / 10)) + (char)('0' + (version % 10))))
                return null;
        }
        // Lets .NET tell the player without it.
        AppContext.SetSwitch("System.Globalization.Invariant", true);
        return DesktopException.Lacks("libicu");
    }

    private static bool Exists(string name) => NativeLibrary.TryLoad(name, out _);
}
