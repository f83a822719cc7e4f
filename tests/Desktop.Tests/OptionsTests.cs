using Duskroll.Desktop.Native;

namespace Duskroll.Desktop.Tests;

public sealed class OptionsTests
{
    /// <summary>On the console, where it was asked: a box in a window of its own would keep the shell waiting.</summary>
    [Theory]
    [InlineData("--help", 0)]
    [InlineData("--halp", 1)]
    [InlineData("--user", 1)]
    public void WhatCanBeAskedForIsTold(string argument, int code)
    {
        var (output, error, told) = (Console.Out, Console.Error, new StringWriter());
        Console.SetOut(told);
        Console.SetError(told);
        try
        {
            Assert.Equal(code, typeof(NativeWindow).Assembly.EntryPoint!.Invoke(null, [new[] { argument }]));
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(error);
        }
        Assert.Contains("--user FOLDER", told.ToString(), StringComparison.Ordinal);
    }
}
