using System.Runtime.InteropServices;

namespace Duskroll.Desktop.Tests;

/// <summary>A test that changes the display's settings, and therefore only runs on a virtual one.</summary>
internal sealed class VirtualWindowFactAttribute : FactAttribute
{
    public VirtualWindowFactAttribute() =>
        Skip = Environment.GetEnvironmentVariable("XAUTHORITY")?.Contains("xvfb", StringComparison.Ordinal) == true
            ? null
            : "The display isn't a virtual one";

    /// <summary>A system library without which the test is skipped.</summary>
    public string Library
    {
        get;
        set
        {
            field = value;
            if (!NativeLibrary.TryLoad(value, out _))
                Skip ??= $"{value} is missing";
        }
    } = "";
}
