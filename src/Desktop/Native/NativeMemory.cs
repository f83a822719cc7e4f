using System.Runtime.InteropServices;

namespace Duskroll.Desktop.Native;

/// <summary>Memory of native libraries, like the textures of software rendering.</summary>
internal static partial class NativeMemory
{
    /// <summary>Returns freed memory to the system. Linux would keep it for the process: about 100 MB after some battles.</summary>
    public static void Trim()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = Trim(0);
        }
        catch (TypeLoadException)
        {
            // Only glibc has it. Others lack the function, or aren't found by this name.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint reserve);
}
