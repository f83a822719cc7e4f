namespace Duskroll.Desktop.Tests;

/// Tests that need a display; ./check gives them a virtual one.
internal sealed class WindowTheoryAttribute : TheoryAttribute
{
    public WindowTheoryAttribute() => Skip = WindowThread.IsPossible ? null : "There is no display";
}
