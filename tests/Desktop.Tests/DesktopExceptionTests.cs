/*
 * Checks how a failure to load a library becomes one sentence for the player. `Find` takes an
 * exception and looks through its inner ones, `FindLibrary` takes a bare message, and both end in
 * the same wording. No library is loaded for this: the errors are built by hand.
 */
using Duskroll.Desktop.Native;

namespace Duskroll.Desktop.Tests;

public sealed class DesktopExceptionTests
{
    /// <summary>The loader's message lists the missing library among the paths that it searched, after two other errors.</summary>
    [Fact]
    public void AMissingLibraryIsNamedInOneSentence()
    {
        var error = new DllNotFoundException(
            """
            Unable to load shared library 'libSkiaSharp' or one of its dependencies. In order to help diagnose loading problems, use a tool:
            libfontconfig.so.1: cannot open shared object file: No such file or directory
            /game/libSkiaSharp: cannot open shared object file: No such file or directory

            """);
        var told = DesktopException.Find(new TypeInitializationException("Api", new TypeInitializationException("Image", error)));
        Assert.Equal("Duskroll needs libfontconfig.so.1, which isn't installed on this machine.", told?.Message);
        told = DesktopException.FindLibrary(
            "Failed loading libGL.so.1: libGL.so.1: cannot open shared object file: No such file or directory");
        Assert.Equal("Duskroll needs libGL.so.1, which isn't installed on this machine.", told?.Message);
        // An inner exception alone isn't enough: without a missing library in the chain, the
        // result is null.
        Assert.Null(DesktopException.Find(new InvalidOperationException("Something else", new IOException())));
    }
}
