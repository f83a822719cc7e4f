namespace Duskroll.Desktop.Tests;

/// <summary>A test that needs a display; ./check gives it a virtual one.</summary>
internal sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute() => Skip = WindowThread.IsPossible ? null : "There is no display";
}
