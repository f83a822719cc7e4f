/*
 * Runs the program's real entry point within the test process and reads what it prints. `Tell`
 * swaps both console streams for one writer, checks the exit code and returns the text, in which
 * the tests look for words. The streams belong to the whole process, so they are put back even
 * when the check fails.
 */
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

    [Theory]
    [InlineData("--time-ahead", "2days")]
    [InlineData("--server", "http://192.168.1.20")]
    [InlineData("--server", "192.168.1.20:8071")]
    public void AWrongValueIsNamed(string option, string value)
    {
        // A wrong value gets a message of its own instead of the usage text, which would contain
        // "--user".
        var told = Tell(1, option, value);
        Assert.Contains(value, told, StringComparison.Ordinal);
        Assert.DoesNotContain("--user", told, StringComparison.Ordinal);
    }

    /// <summary>Many homes have only an IPv6 address of their own, and their router tells it.</summary>
    [Fact]
    public void AnIPv6AddressIsNotTakenForAMistypedOne() =>
        Assert.Contains("IPv4", Tell(1, "--server", "2001:db8::7"), StringComparison.Ordinal);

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
