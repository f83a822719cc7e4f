namespace Duskroll.Desktop.Tests;

/// <summary>Tests that need a display; ./check provides a virtual one.</summary>
internal sealed class WindowTheoryAttribute : TheoryAttribute
{
    public WindowTheoryAttribute() => Skip = WindowThread.IsPossible ? null : "There is no display";
}
