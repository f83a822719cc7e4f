namespace Duskroll.Desktop.Tests;

/// A test that needs a display; ./check gives it a virtual one.
internal sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute() => Skip = WindowThread.IsPossible ? null : "There is no display";
}
