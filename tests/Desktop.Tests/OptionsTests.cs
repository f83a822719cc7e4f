using Duskroll.Desktop.Native;

namespace Duskroll.Desktop.Tests;

public sealed class OptionsTests
{
    /// <summary>Usage and errors go to the console: a message box would block the shell.</summary>
    [Theory]
    [InlineData("--help", 0)]
    [InlineData("--halp", 1)]
    [InlineData("--user", 1)]
    public void WhatCanBeAskedForIsTold(string argument, int code) =>
        Assert.Contains("--user FOLDER", Tell(code, argument), StringComparison.Ordinal);

    [Fact]
    public void ATimeThatIsNoneIsNamed()
    {
        var told = Tell(1, "--time-ahead", "2days");
        Assert.Contains("2days", told, StringComparison.Ordinal);
        Assert.DoesNotContain("--user", told, StringComparison.Ordinal);
    }

    private static string Tell(int code, params string[] arguments)
    {
        var (output, error, told) = (Console.Out, Console.Error, new StringWriter());
        Console.SetOut(told);
        Console.SetError(told);
        try
        {
            Assert.Equal(code, typeof(NativeWindow).Assembly.EntryPoint!.Invoke(null, [arguments]));
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(error);
        }
        return told.ToString();
    }
}
