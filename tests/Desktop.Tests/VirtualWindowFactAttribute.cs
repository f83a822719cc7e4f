namespace Duskroll.Desktop.Tests;

/// <summary>A test that changes the display's settings, and therefore only runs on a virtual one.</summary>
internal sealed class VirtualWindowFactAttribute : FactAttribute
{
    public VirtualWindowFactAttribute() =>
        Skip = Environment.GetEnvironmentVariable("XAUTHORITY")?.Contains("xvfb", StringComparison.Ordinal) == true
            ? null
            : "The display isn't a virtual one";
}
