namespace Duskroll.Desktop.Tests;

/// <summary>A test that needs a display; ./check provides a virtual one.</summary>
internal sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute() => Skip = WindowThread.IsPossible ? null : "There is no display";
}
